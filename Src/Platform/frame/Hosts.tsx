/** Only the photo editor and the cropper need a host: Android shows alerts and pickers itself. */
export { QuestionHost as Hosts } from '../dialogs/questions'
