/** The system itself draws dialogs, pickers and the like. */
export { QuestionHost as Hosts } from '../dialogs/questions'
