import { setStringAsync } from 'expo-clipboard'
import { Share, Vibration } from 'react-native'
import type { Sharing } from './sharing.types'

export type { ShareContent } from './sharing.types'

export const copyText: Sharing['copyText'] = async (text) => {
  await setStringAsync(text).catch(() => {})
}

/** Android's sheet takes one text, so the address goes into it. */
export const share: Sharing['share'] = async ({ title, message, address }) => {
  const text = address && !message.includes(address) ? `${message}\n${address}` : message
  await Share.share({ title, message: text }, { dialogTitle: title }).catch(() => {})
}

export const vibrate: Sharing['vibrate'] = (ms) => Vibration.vibrate(ms)
