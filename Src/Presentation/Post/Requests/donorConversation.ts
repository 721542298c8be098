import type { Id } from '@/Core/types'
import { showAlert } from '@/Platform/dialogs/alert'
import { openConversationWith } from '@/Presentation/Messages/openConversationWith'
import { translator } from '@/Presentation/Translations/translator'
import type { DonorRequest } from '@/Services/Donations/donorRequest'

export const donorName = ({ donor }: DonorRequest): string =>
  donor.name ?? translator.getT()('createPost.specialPost.donorNameUnavailable')

/** Opens the conversation with somebody who answered a request. */
export async function openDonorConversation(
  answer: DonorRequest,
  senderPageId?: Id,
): Promise<void> {
  const t = translator.getT()
  const { user_id: userId, name, image } = answer.donor
  if (!userId) {
    return showAlert(
      t('createPost.specialPost.messageUnavailableTitle'),
      t('createPost.specialPost.messageUnavailableBody'),
    )
  }
  await openConversationWith(
    { userId, name, image },
    { senderPageId: senderPageId === undefined ? undefined : Number(senderPageId) },
  )
}
