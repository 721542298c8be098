import './appState'
import './links'
import './permissions'
import { AlertHost } from './alert'

/** Draws what a phone's system draws itself. The bare imports fill `window.phone` at the start. */
export function Hosts() {
  return <AlertHost />
}
