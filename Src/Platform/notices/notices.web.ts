import { createListeners } from '@/Platform/listeners'
import { getPermissionStatus } from '../phone/permissions'
import type { Channel, Notices, ShownNotice } from './notices.types'
import { addToTray, getLaunchEntry, onTrayPress, removeFromTray, trayState } from './tray.web'

export type { Channel, Notice, ShownNotice } from './notices.types'

const channels = new Map<string, Channel>()
const listeners = createListeners<ShownNotice>()
let backgroundHandler: ((notice: ShownNotice) => Promise<void>) | undefined
let count = 0

onTrayPress(({ notice, push }) => {
  if (push) return
  listeners.notify(notice)
  if (listeners.isEmpty()) void backgroundHandler?.(notice)
})

export const createChannel: Notices['createChannel'] = async (channel) => {
  channels.set(channel.id, channel)
  return true
}

export const showNotice: Notices['showNotice'] = async (notice) => {
  // As on a phone, a notification for an unknown channel is not shown.
  const channel = channels.get(notice.channel)
  if (!channel || (await getPermissionStatus('notices')) !== 'granted') return false
  count += 1
  const id = notice.id ?? `notice-${Date.now()}-${count}`
  addToTray({ notice: { ...notice, id } }, channel.importance === 'high')
  return true
}

export const removeNotice: Notices['removeNotice'] = async (id) =>
  removeFromTray(({ notice }) => notice.id === id)

export const removeAllNotices: Notices['removeAllNotices'] = async () => removeFromTray(() => true)

export const getShownNotices: Notices['getShownNotices'] = async () =>
  trayState().entries.flatMap(({ notice, push }) => (push ? [] : [notice]))

export const onNoticePress: Notices['onNoticePress'] = listeners.add

export const handleNoticesInBackground: Notices['handleNoticesInBackground'] = (handler) => {
  backgroundHandler = handler
}

export const launchNotice: Notices['launchNotice'] = async () => {
  const entry = getLaunchEntry()
  return entry && !entry.push ? entry.notice : null
}
