import { Fragment, type ReactNode, useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import { onCloseDialogs } from './closing'

interface Question {
  key: number
  content: ReactNode
  cancel(): void
}

let open: Question[] = []
let count = 0
const listeners = createListeners()

function change(next: Question[]) {
  open = next
  listeners.notify()
}

type Answer<T> = (value: T | Promise<T> | null) => void

/**
 * Renders what `draw` returns above the app, outside the navigation, until `answer` is called. If
 * the answer is a promise, the content stays until the promise has settled.
 */
export function ask<T>(draw: (answer: Answer<T>) => ReactNode): Promise<T | null> {
  return new Promise((resolve) => {
    count += 1
    const key = count
    const close = () => change(open.filter((question) => question.key !== key))
    const answer: Answer<T> = (value) => {
      resolve(value)
      if (value instanceof Promise) value.then(close, close)
      else close()
    }
    change([...open, { key, content: draw(answer), cancel: () => answer(null) }])
  })
}

onCloseDialogs(() => {
  for (const { cancel } of open) cancel()
})

export function QuestionHost() {
  const questions = useSyncExternalStore(listeners.add, () => open)
  return questions.map(({ key, content }) => <Fragment key={key}>{content}</Fragment>)
}
