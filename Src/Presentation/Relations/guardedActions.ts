import type { Actor } from '@/Core/ActiveProfile/ActiveProfile'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { storeGuestRoute } from '@/Core/Navigation/guestRoute'
import { extractApiErrorMessage } from '@/Core/Network'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { currentToken } from '@/Core/Session/token'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { translator } from '@/Presentation/Translations/translator'
import { changeRelation, type RelationAction } from '@/Services/Relations/changeRelation'
import type { CurrentRelation, RelationTarget } from '@/Services/Relations/relations'

const FAILURE_TEXTS = {
  follow: 'people.followFailed',
  unfollow: 'people.unfollowFailed',
  ask: 'people.askFailed',
  accept: 'people.acceptFailed',
  end: 'people.endFailed',
} as const

export function goToSignIn(): void {
  if (!appNavigationRef.isReady()) return
  storeGuestRoute()
  appNavigationRef.navigate('AuthStacks', undefined, { pop: true })
}

async function offerSignIn(): Promise<void> {
  const t = translator.getT()
  const isConfirmed = await askToConfirm(
    t('people.signInTitle'),
    t('people.signIn'),
    t('people.signInNow'),
  )
  if (isConfirmed) goToSignIn()
}

/**
 * Whether the person is signed in; guests see a dialog that leads to the sign-in. Synchronous, so
 * that callers can show the result of a press at once.
 */
export function requireSignIn(): boolean {
  if (currentToken()) return true
  void offerSignIn()
  return false
}

/**
 * Like `requireSignIn`, for comments and reactions. Also false, with a message, if the person acts
 * as a page for which they may not comment.
 */
export function mayCommentOrReact(actor?: Actor): boolean {
  if (!requireSignIn()) return false
  if (!actor || actor.rights.can_manage_comments) return true
  const t = translator.getT()
  const title = t('pageAccess.noComments', { page: actor.name })
  showToast({ title, message: t('pageAccess.noCommentsMessage') })
  return false
}

/**
 * Performs a step of a follow or friend button, with a confirmation before unfriending and a
 * message if it fails. Resolves to whether it was done.
 */
export async function runRelationStep(
  who: RelationTarget,
  step: RelationAction,
  relation: CurrentRelation,
): Promise<boolean> {
  if (!requireSignIn()) return false
  const t = translator.getT()
  const { askToConfirm, showToast } = dialogsUntilSignOut()
  if (step === 'end' && relation.friendshipStatus === 'friends') {
    const label = t('people.unfriend')
    if (!(await askToConfirm(label, t('people.unfriendMessage'), label, true))) return false
  }
  try {
    await changeRelation(who, step, relation)
    return true
  } catch (error) {
    showToast({
      title: t(FAILURE_TEXTS[step]),
      message: extractApiErrorMessage(error),
      preset: 'error',
    })
    return false
  }
}
