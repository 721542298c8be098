import { BackHandler } from 'react-native'
import type { Back } from './back.types'
import { addBackHandler, pressBack } from './backHandlers'

export { closeOverlays } from './backHandlers'

export const onBack: Back['onBack'] = (handler, options) => {
  // Each handler has its own subscription, to keep its place among the navigation's handlers.
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler)
  const remove = addBackHandler(handler, options)
  return () => {
    subscription.remove()
    remove()
  }
}

export const handleModalBack: Back['handleModalBack'] = () => {
  pressBack()
}
