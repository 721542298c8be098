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
import { HomeScreen } from './HomeScreen.web'

/** Draws what a phone's system draws itself. The bare imports fill `window.phone` at the start. */
export function Hosts() {
  return (
    <>
      <QuestionHost />
      <AlertHost />
      <HomeScreen />
      <NoticeTray />
    </>
  )
}
