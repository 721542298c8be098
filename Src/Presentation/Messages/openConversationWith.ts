import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { extractApiErrorMessage } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { translator } from '@/Presentation/Translations/translator'
import {
  type ConversationPeer,
  ensureMessageConversation,
  MessagesDisabled,
} from '@/Services/Messages/conversations'
import { CannotWrite, sendMessageInConversation } from '@/Services/Messages/outbox'
import type { PersistedPostPayload } from '@/Services/Messages/records'

interface Opening {
  /** The page that the person acts as. */
  senderPageId?: number
  /** Sent as the first thing, as by the button of an advertisement. */
  post?: PersistedPostPayload
}

/**
 * Opens the conversation with somebody from anywhere in the app, and says why when it cannot be.
 * For a page `userId` is its owner and `targetPageId` the page.
 */
export async function openConversationWith(
  peer: ConversationPeer,
  { senderPageId, post }: Opening = {},
): Promise<void> {
  const t = translator.texts()
  const { token, user } = Store.getState().user
  if (!token || !user) {
    return showAlert(t('postCard.signInTitle'), t('postCard.signInToMessage'))
  }
  try {
    const { id: conversationId } = await ensureMessageConversation({ peer, senderPageId })
    if (post) sendMessageInConversation({ conversationId, content: { kind: 'post', post } })
    if (!appNavigationRef.isReady()) return
    appNavigationRef.navigate('MessageStack', {
      screen: 'MessageThreadScreen',
      params: { conversationId },
    })
  } catch (error) {
    if (error instanceof MessagesDisabled) {
      showToast({
        title: t('messages.unavailable'),
        message: t('messages.unavailableHint'),
        preset: 'error',
      })
    } else if (error instanceof CannotWrite) {
      await showAlert(t('messages.notSentTitle'), t('messages.oneUntilAccepted'))
    } else {
      await showAlert(
        t(post ? 'messages.notSentTitle' : 'messages.notOpened'),
        extractApiErrorMessage(error, t('messages.tryLater')),
      )
    }
  }
}
