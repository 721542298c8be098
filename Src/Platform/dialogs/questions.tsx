import { Fragment, type ReactNode, useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import { onCloseDialogs } from './closing'

interface Question {
  key: number
  content: ReactNode
  cancel(): void
}

let openQuestions: Question[] = []
let questionCount = 0
const listeners = createListeners()

function setQuestions(next: Question[]) {
  openQuestions = next
  listeners.notify()
}

type Answer<T> = (value: T | Promise<T> | null) => void

/**
 * Shows what `render` returns above the app, outside the navigation, until `answer` is called. If
 * the answer is a promise, the content stays until the promise has settled.
 */
export function showUntilAnswered<T>(render: (answer: Answer<T>) => ReactNode): Promise<T | null> {
  return new Promise((resolve) => {
    questionCount += 1
    const key = questionCount
    const close = () => setQuestions(openQuestions.filter((question) => question.key !== key))
    const answer: Answer<T> = (value) => {
      resolve(value)
      if (value instanceof Promise) value.then(close, close)
      else close()
    }
    setQuestions([...openQuestions, { key, content: render(answer), cancel: () => answer(null) }])
  })
}

onCloseDialogs(() => {
  for (const { cancel } of openQuestions) cancel()
})

export function QuestionHost() {
  const questions = useSyncExternalStore(listeners.add, () => openQuestions)
  return questions.map(({ key, content }) => <Fragment key={key}>{content}</Fragment>)
}
