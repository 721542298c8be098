import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { extractApiErrorMessage } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import type { Id } from '@/Core/types'
import { showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { translator } from '@/Presentation/Translations/translator'
import { ComesLater, type DonorRequest, ensureMessageConversation } from '../Card/upcoming'

export function donorName({ donor }: DonorRequest): string {
  const full = [donor?.firstName, donor?.lastName].filter(Boolean).join(' ').trim()
  const t = translator.texts()
  return full || donor?.name || t('createPost.specialPost.donorNameUnavailable')
}

/** Opens the conversation with somebody who answered a request. */
export async function openDonorConversation(
  response: DonorRequest,
  senderPageId?: Id,
): Promise<void> {
  const t = translator.texts()
  const { token, user: currentUser } = Store.getState().user
  if (!token || !currentUser) {
    return showAlert(t('postCard.signInTitle'), t('postCard.signInToMessage'))
  }
  const title = t('createPost.specialPost.messageUnavailableTitle')
  const otherwise = t('createPost.specialPost.messageUnavailableBody')
  const userId = response.donor?.user_id ?? response.donorId
  if (!userId) return showAlert(title, otherwise)
  try {
    const { id: conversationId } = await ensureMessageConversation({
      token,
      currentUser,
      senderPageId: senderPageId === undefined ? undefined : Number(senderPageId),
      peer: {
        userId: String(userId),
        preferInbox: false,
        name: donorName(response),
        image: response.donor?.image,
        allowMessagesFrom: 'EVERYONE',
      },
    })
    if (!appNavigationRef.isReady()) return
    appNavigationRef.navigate('MessageStack', {
      screen: 'MessageThreadScreen',
      params: { conversationId },
    })
  } catch (error) {
    if (error instanceof ComesLater) showToast({ title: t('postCard.comesLater') })
    else await showAlert(title, extractApiErrorMessage(error, otherwise))
  }
}
