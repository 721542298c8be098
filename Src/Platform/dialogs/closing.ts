import { createListeners } from '../listeners'

const listeners = createListeners()

/** All that is open over the app, or waits to be, belonged to the person who has just left. */
export const closeDialogs = () => listeners.notify()

/** For each kind of dialog: closes it as if nobody had answered. */
export const onCloseDialogs = listeners.add
