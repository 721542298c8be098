import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { extractApiErrorMessage } from '@/Core/Network'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { Store } from '@/Core/Store/store'
import { translator } from '@/Presentation/Translations/translator'
import { type ConversationPeer, ensureMessageConversation } from '@/Services/Messages/conversations'
import { messageStore } from '@/Services/Messages/messageStore'
import { sendMessageInConversation } from '@/Services/Messages/outbox'
import type { Conversation, PersistedPostPayload } from '@/Services/Messages/records'
import { getWritePermission, MessagesDisabled } from '@/Services/Messages/whoMayWrite'
import { draftOf, saveDraft } from './drafts'
import { newestMessageOf } from './messageTexts'

/** A post to share into the chat. A message request only gets its `link`, as a draft. */
export interface PostForChat extends PersistedPostPayload {
  link: string
}

interface OpenOptions {
  /** The page that the person acts as. */
  senderPageId?: number
  /** A post to share into the chat, such as the ad whose message button was pressed. */
  post?: PostForChat
}

/**
 * Sends the post into an ordinary chat. A message request allows only one message: there the link
 * is put into the draft, so that the person can add their own text.
 */
function sendPostToChat({ link, ...post }: PostForChat, chat: Conversation) {
  const { id, status } = chat
  if (status === 'inbox') {
    const { content, isOwn } = newestMessageOf(chat) ?? {}
    const isAlreadySent = isOwn && content?.kind === 'post' && content.post.postId === post.postId
    if (!isAlreadySent)
      sendMessageInConversation({ conversationId: id, content: { kind: 'post', post } })
    return
  }
  const permission = getWritePermission(chat, messageStore().getCachedMessages(id))
  const draft = draftOf(id)
  if ((permission === 'request' || permission === 'everything') && !draft.includes(link))
    saveDraft(id, `${link}\n${draft}`)
}

/**
 * Opens the chat with a person or page from anywhere in the app, or shows why that is impossible.
 * For a page, `userId` is its owner and `targetPageId` the page.
 */
export async function openConversationWith(
  peer: ConversationPeer,
  { senderPageId, post }: OpenOptions = {},
): Promise<void> {
  const { showAlert, showToast } = dialogsUntilSignOut()
  const t = translator.getT()
  const { token, user } = Store.getState().user
  if (!token || !user) {
    return showAlert(t('postCard.signInTitle'), t('postCard.signInToMessage'))
  }
  try {
    const conversation = await ensureMessageConversation({ peer, senderPageId })
    if (post) sendPostToChat(post, conversation)
    if (!appNavigationRef.isReady()) return
    appNavigationRef.navigate('MessageStack', {
      screen: 'MessageThreadScreen',
      params: { conversationId: conversation.id },
    })
  } catch (error) {
    if (error instanceof MessagesDisabled) {
      showToast({
        title: t('messages.unavailable'),
        message: t('messages.unavailableHint'),
        preset: 'error',
      })
    } else {
      await showAlert(
        t(post ? 'messages.notSentTitle' : 'messages.notOpened'),
        extractApiErrorMessage(error, t('messages.tryLater')),
      )
    }
  }
}
