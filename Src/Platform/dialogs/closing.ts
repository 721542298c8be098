import { createListeners } from '../listeners'

const listeners = createListeners()

/** Cancels all dialogs and toasts, open or queued. Called at sign-out. */
export const closeDialogs = () => listeners.notify()

/** Each kind of dialog adds a listener here that cancels it. */
export const onCloseDialogs = listeners.add
