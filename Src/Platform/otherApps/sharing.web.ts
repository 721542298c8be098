import { showAlert } from '../dialogs/alert'
import { showToast } from '../dialogs/toast'
import { platformTheme } from '../look/look'
import { addToPhone } from '../phone/phone.web'
import type { ShareContent, Sharing } from './sharing.types'

export type { ShareContent } from './sharing.types'

const sharedContents: ShareContent[] = []
const vibrated: number[] = []

addToPhone({ shared: sharedContents, vibrated })

export const copyText: Sharing['copyText'] = async (text, toast) => {
  try {
    await navigator.clipboard.writeText(text)
    if (toast) showToast({ ...toast, preset: 'done' })
  } catch (error) {
    console.warn('The text was not copied', error)
  }
}

/** Shows the text instead of Android's share menu. `sharedContents` is for tests. */
export const share: Sharing['share'] = async (content) => {
  sharedContents.push(content)
  const { title, message, address: url } = content
  const text = url && !message.includes(url) ? `${message}\n${url}` : message
  const { words } = platformTheme()
  await showAlert(title, text, [
    { text: words.cancel, style: 'cancel' },
    { text: words.copy, onPress: () => void copyText(text) },
  ])
}

export const vibrate: Sharing['vibrate'] = (ms) => {
  vibrated.push(ms)
}
