import type { BackOptions } from './back.types'

interface Entry extends BackOptions {
  handler(): boolean
}

const entries: Entry[] = []

const newestFirst = () => [...entries].reverse()

export function addBackHandler(handler: () => boolean, { isOverlay = false }: BackOptions = {}) {
  const entry = { handler, isOverlay }
  entries.push(entry)
  return () => {
    const index = entries.indexOf(entry)
    if (index >= 0) entries.splice(index, 1)
  }
}

export const pressBack = (): boolean => newestFirst().some(({ handler }) => handler())

export function closeOverlays(): void {
  for (const { isOverlay, handler } of newestFirst()) if (isOverlay) handler()
}
