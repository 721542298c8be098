import { extractApiErrorMessage } from '@/Core/Network'
import { ownDialogs } from '@/Core/Session/ownDialogs'
import { Store } from '@/Core/Store/store'
import type { PostEngagement } from '@/Presentation/Post/Engagement/usePostEngagement'
import { translator } from '@/Presentation/Translations/translator'

/** Votes for a contest entry, or takes the vote back; says why it could not. */
export async function toggleEntryVote({ toggleVote }: PostEngagement): Promise<void> {
  const { showAlert } = ownDialogs()
  const t = translator.texts()
  if (!Store.getState().user.token) {
    return showAlert(t('postCard.loginTitle'), t('postCard.loginToVote'))
  }
  try {
    await toggleVote()
  } catch (error) {
    await showAlert(
      t('postCard.voteFailed'),
      extractApiErrorMessage(error, t('postCard.tryVoteAgain')),
    )
  }
}
