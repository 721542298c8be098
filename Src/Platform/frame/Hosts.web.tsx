// Most of these imports add to `window.phone`, with which tests simulate a phone.
import './appState'
import '../otherApps/links'
import './looseText.web'
import '../network/network'
import '../notices/push'
import '../phone/permissions'
import '../otherApps/sharing'
import { AlertHost } from '../dialogs/alert'
import { QuestionHost } from '../dialogs/questions'
import { NoticeTray } from '../notices/NoticeTray.web'
import { PhoneHomeScreen } from './PhoneHomeScreen.web'

/** Also renders what Android itself shows on a phone, such as notifications. */
export function Hosts() {
  return (
    <>
      <QuestionHost />
      <AlertHost />
      <PhoneHomeScreen />
      <NoticeTray />
    </>
  )
}
