import type { Id } from '@/Core/types'
import { showAlert } from '@/Platform/dialogs/alert'
import { openConversationWith } from '@/Presentation/Messages/openConversationWith'
import { translator } from '@/Presentation/Translations/translator'
import type { DonorRequest } from '../Card/upcoming'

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
  const userId = response.donor?.user_id ?? response.donorId
  if (!userId) {
    return showAlert(
      t('createPost.specialPost.messageUnavailableTitle'),
      t('createPost.specialPost.messageUnavailableBody'),
    )
  }
  await openConversationWith(
    { userId, name: donorName(response), image: response.donor?.image },
    { senderPageId: senderPageId === undefined ? undefined : Number(senderPageId) },
  )
}
