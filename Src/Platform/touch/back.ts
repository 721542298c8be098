import { BackHandler } from 'react-native'
import type { Back } from './back.types'
import { addBackHandler, pressBack } from './backHandlers'

export { closeWhatLiesOnTop } from './backHandlers'

export const onBack: Back['onBack'] = (handler, place) => {
  // Each handler has its own subscription, to keep its place among the navigation's handlers.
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
