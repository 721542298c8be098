import './appState'
import './links'
import './looseText.web'
import './network'
import './permissions'
import './sharing'
import { AlertHost } from './alert'
import { HomeScreen } from './HomeScreen.web'
import { QuestionHost } from './questions'

/** Draws what a phone's system draws itself. The bare imports fill `window.phone` at the start. */
export function Hosts() {
  return (
    <>
      <QuestionHost />
      <AlertHost />
      <HomeScreen />
    </>
  )
}
