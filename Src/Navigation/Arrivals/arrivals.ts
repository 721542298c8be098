import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { getData, removeItems, storeData } from '@/Core/Storage/storage'
import { launchNotice, onNoticePress, removeAllNotices } from '@/Platform/notices/notices'
import { launchPush, onPush, onPushOpened } from '@/Platform/notices/push'
import { launchLink, onLink } from '@/Platform/phone/links'
import { hasMainApp, isFeels, openTarget } from '@/Presentation/Targets/openTarget'
import type { Target } from '@/Presentation/Targets/target'
import { linkTarget } from './linkTarget'
import { noticeTarget, type PushData, pushTarget } from './pushTarget'
import { showPush } from './showPush'

/**
 * Links, push messages and notices ask for a place in the app at any time, also before there is
 * anything to navigate in. The latest wish waits here until there is.
 */
let waiting: Target | undefined

/** A press that came while the app had no screen. */
const STORED = 'pendingPushNotification'

/** What started the app, opened once the first screen has settled. */
const AFTER_LAUNCH_MS = 500
const AFTER_READY_MS = 250
const OVER_FEED_MS = 150

function arrive(target: Target | undefined): void {
  if (!target) return
  if (!appNavigationRef.isReady()) {
    waiting = target
    return
  }
  if (target.type !== 'post' || isFeels(target) || !hasMainApp()) {
    openTarget(target)
    return
  }
  // So that the way back from a post leads to the feed. What is open in that tab stays.
  appNavigationRef.navigate('MainApp', { screen: 'FeedStack' } as never, { pop: true })
  setTimeout(() => (appNavigationRef.isReady() ? openTarget(target) : arrive(target)), OVER_FEED_MS)
}

/** There is something to navigate in, or the screens have changed with the session. */
export function openWaiting(): void {
  const target = waiting
  waiting = undefined
  arrive(target)
}

/** For a press while no screen exists: the app that it starts reads it. */
export const keepPress = ({ data }: { data: PushData }): Promise<void> => storeData(data, STORED)

async function pressAtStart(): Promise<Target | undefined> {
  const stored = await getData<PushData>(STORED)
  if (stored) await removeItems([STORED])
  return noticeTarget(stored ?? {}) ?? noticeTarget((await launchNotice())?.data ?? {})
}

let isFirst = true

/** What started the app counts once, however often the screens begin anew. */
async function openLaunch(): Promise<void> {
  if (!isFirst) return
  isFirst = false
  const [link, push, pressed] = await Promise.all([launchLink(), launchPush(), pressAtStart()])
  if (pressed) return void setTimeout(() => arrive(pressed), AFTER_READY_MS)
  const target = push ? pushTarget(push.data) : link ? linkTarget(link) : undefined
  if (target) setTimeout(() => arrive(target), AFTER_LAUNCH_MS)
}

/** Follows everything that asks for a place, and shows push messages, while there are screens. */
export function watchArrivals(): () => void {
  const ends = [
    onLink((address) => arrive(linkTarget(address))),
    onPushOpened(({ data }) => arrive(pushTarget(data))),
    onNoticePress(({ data }) => arrive(noticeTarget(data))),
    onPush((message) => void showPush(message)),
  ]
  void openLaunch()
  return () => {
    for (const end of ends) end()
  }
}

onSignOut('clear', async () => {
  waiting = undefined
  await Promise.all([removeItems([STORED]), removeAllNotices()])
})
