/**
 * What the root navigator calls, at the right moment and in the right order, for features that are
 * still to come. The feature that brings one of these takes its entry out of here and is imported
 * by the navigator instead.
 */

/** Presses on push notices while the app is in front; ends with the returned function. */
export const subscribeToNoticePresses = (): (() => void) => () => {}
export function handleLaunchNotices(): void {}

/** Links that the system hands over, and push messages, while the app runs. */
export const subscribeToLinksAndPushMessages = (): (() => void) => () => {}
export function flushPendingDeepLink(): void {}
export function registerPushNotifications(_token: string): void {}
