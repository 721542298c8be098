import { extractApiErrorMessage } from '@/Core/Network'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import type { PostEngagement } from '@/Presentation/Post/Engagement/usePostEngagement'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { translator } from '@/Presentation/Translations/translator'

/** Votes for a contest entry, or removes the vote. Shows an alert if that fails. */
export async function toggleEntryVote({ toggleVote }: PostEngagement): Promise<void> {
  if (!requireSignIn()) return
  const { showAlert } = dialogsUntilSignOut()
  const t = translator.getT()
  try {
    await toggleVote()
  } catch (error) {
    await showAlert(
      t('postCard.voteFailed'),
      extractApiErrorMessage(error, t('postCard.tryVoteAgain')),
    )
  }
}
