import { Fragment, type ReactNode, useSyncExternalStore } from 'react'

interface Question {
  key: number
  content: ReactNode
}

let open: Question[] = []
let count = 0
const listeners = new Set<() => void>()

function change(next: Question[]) {
  open = next
  for (const listener of listeners) listener()
}

/** Shows what `draw` returns until it gives an answer. For screens that on a phone are the system's. */
export function ask<T>(draw: (answer: (value: T | null) => void) => ReactNode): Promise<T | null> {
  return new Promise((resolve) => {
    count += 1
    const key = count
    const answer = (value: T | null) => {
      change(open.filter((question) => question.key !== key))
      resolve(value)
    }
    change([...open, { key, content: draw(answer) }])
  })
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

export function QuestionHost() {
  const questions = useSyncExternalStore(subscribe, () => open)
  return questions.map(({ key, content }) => <Fragment key={key}>{content}</Fragment>)
}
