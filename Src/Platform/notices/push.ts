import type { Push } from './push.types'

export type { PushMessage } from './push.types'

export const pushToken: Push['pushToken'] = async () => null
export const onPushToken: Push['onPushToken'] = () => () => {}
export const onPush: Push['onPush'] = () => () => {}
export const onPushOpened: Push['onPushOpened'] = () => () => {}
export const launchPush: Push['launchPush'] = async () => null
export const handlePushInBackground: Push['handlePushInBackground'] = () => {}
