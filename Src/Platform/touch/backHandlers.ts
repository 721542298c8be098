import type { BackPlace } from './back.types'

interface Entry extends BackPlace {
  handler(): boolean
}

const entries: Entry[] = []

const newestFirst = () => [...entries].reverse()

export function addBackHandler(handler: () => boolean, { isOnTop = false }: BackPlace = {}) {
  const entry = { handler, isOnTop }
  entries.push(entry)
  return () => {
    const index = entries.indexOf(entry)
    if (index >= 0) entries.splice(index, 1)
  }
}

export const pressBack = (): boolean => newestFirst().some(({ handler }) => handler())

export function closeWhatLiesOnTop(): void {
  for (const { isOnTop, handler } of newestFirst()) if (isOnTop) handler()
}
