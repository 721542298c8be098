import { BackHandler } from 'react-native'
import type { Back } from './back.types'
import { addBackHandler, pressBack } from './backHandlers'

export { closeWhatLiesOnTop } from './backHandlers'

export const onBack: Back['onBack'] = (handler, place) => {
  // Each handler subscribes by itself, so that the order with the navigator's own one is right.
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler)
  const remove = addBackHandler(handler, place)
  return () => {
    subscription.remove()
    remove()
  }
}

export const backInWindow: Back['backInWindow'] = () => {
  pressBack()
}
