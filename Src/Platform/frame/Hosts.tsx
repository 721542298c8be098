import { QuestionHost } from '../dialogs/questions'

/** The system itself draws dialogs, pickers and the like. */
export function Hosts() {
  return <QuestionHost />
}
