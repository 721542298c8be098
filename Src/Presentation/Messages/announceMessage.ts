import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { RouteParams } from '@/Core/Navigation/routes'
import { personId } from '@/Core/person'
import { shortName } from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { Store } from '@/Core/Store/store'
import { showToast } from '@/Platform/dialogs/toast'
import { closeWhatLiesOnTop } from '@/Platform/touch/back'
import { translator } from '@/Presentation/Translations/translator'
import { isAppLocked } from '@/Services/AppLock/appLock'
import { readContent } from '@/Services/Messages/content'
import { messageStore } from '@/Services/Messages/messageStore'

/** Whether the person looks at the inbox, or at the chat with this sender. */
export function isReadingFrom(senderId: string): boolean {
  const route = appNavigationRef.isReady() ? appNavigationRef.getCurrentRoute() : undefined
  if (route?.name === 'MessageScreen') return true
  if (route?.name !== 'MessageThreadScreen') return false
  const { conversationId } = route.params as RouteParams['MessageThreadScreen']
  return messageStore().getConversationById(conversationId)?.peerUserId === senderId
}

const senderOf = (event: AnyRecord) => String(event.senderId ?? '')

/** Whether the person has written it, as on another of their phones. */
export const isOwnMessage = (event: unknown): boolean =>
  isRecord(event) && senderOf(event) === personId(Store.getState().user.user)

/** Says who has written, over whatever screen is open, unless the person sees the message anyway. */
export function announceMessage(event: unknown): void {
  // Names are private too.
  if (!isRecord(event) || isAppLocked() || isReadingFrom(senderOf(event))) return
  const t = translator.texts()
  const name = isRecord(event.sender) ? shortName(event.sender.name) : ''
  const isGif = readContent(String(event.content ?? '')).kind === 'gif'
  const conversationId = String(event.chatId ?? '')
  showToast({
    title: name || t('feed.newMessage'),
    message: t(isGif ? 'feed.sentGif' : 'feed.sentMessage'),
    onPress: () => {
      closeWhatLiesOnTop()
      const params = { conversationId }
      appNavigationRef.navigate('MessageStack', {
        screen: 'MessageThreadScreen',
        params,
        initial: false,
      })
    },
  })
}
