import { setStringAsync } from 'expo-clipboard'
import { Platform, Share, Vibration } from 'react-native'
import { showToast } from '../dialogs/toast'
import type { Sharing } from './sharing.types'

export type { ShareContent } from './sharing.types'

const ANDROID_13 = 33

export const copyText: Sharing['copyText'] = async (text, toast) => {
  const isCopied = await setStringAsync(text).catch(() => false)
  if (isCopied && toast && Number(Platform.Version) < ANDROID_13) {
    showToast({ ...toast, preset: 'done' })
  }
}

/** Android's share sheet takes a single text, so the link is added to the message. */
export const share: Sharing['share'] = async ({ title, message, address: url }) => {
  const text = url && !message.includes(url) ? `${message}\n${url}` : message
  await Share.share({ title, message: text }, { dialogTitle: title }).catch(() => {})
}

export const vibrate: Sharing['vibrate'] = (ms) => Vibration.vibrate(ms)
