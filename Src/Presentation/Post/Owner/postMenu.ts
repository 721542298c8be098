import type { ActivePage } from '@/Core/ActiveProfile/selection'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { extractApiErrorMessage } from '@/Core/Network'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { quoted } from '@/Core/shortText'
import { askToConfirm } from '@/Platform/dialogs/alert'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import type { Engagement } from '@/Presentation/Post/Engagement/engagement'
import type { PostEngagement } from '@/Presentation/Post/Engagement/usePostEngagement'
import { askToEndPromotions } from '@/Presentation/Promotions/endPromotions'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { translator } from '@/Presentation/Translations/translator'
import { fetchAdCampaigns, stopAdCampaigns } from '@/Services/Ads/adCalls'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { isForPost } from '@/Services/Ads/campaignLists'
import { listLiveCampaigns } from '@/Services/Ads/campaignStore'
import { notifyContestChange } from '@/Services/Contests/entryOnItsWay'
import { cachedDonorRequests, loadOwnerDonorRequests } from '@/Services/Donations/donationAnswers'
import { hidePost } from '@/Services/Posts/lists/hiddenPosts'
import { hasPostKey } from '@/Services/Posts/lists/listChanges'
import { postRouteCache } from '@/Services/Posts/lists/postRouteCache'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { authorKey, pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { deletePost } from '@/Services/Posts/sending/postActions'
import { blockUser } from '@/Services/Relations/connections'
import { forgetSavedPost, toggleSavedPost } from '@/Services/SavedPosts/savedPosts'

/** What a person can choose in the menu of a post. */
export type ReportSheetAction =
  | 'share'
  | 'edit'
  | 'pin'
  | 'unpin'
  | 'delete'
  | 'follow'
  | 'unfollow'
  | 'block'
  | 'not_interested'
  | 'save'
  | 'report'
  | 'copyright'
const getT = () => translator.getT()

/** The post with the latest counts and actions from its card, to pass to other features. */
export const withEngagement = (post: FeedItem, engagement: Engagement): FeedItem => ({
  ...post,
  is_liked: engagement.liked,
  likeCount: String(engagement.likeCount),
  reaction_type: engagement.reactionType,
  reaction_counts: [...engagement.reactionCounts],
  is_contest_voted: engagement.voted,
  voteCount: String(engagement.voteCount),
  is_following: engagement.following,
  friendship_status: engagement.friendship,
  viewCount: String(engagement.viewCount),
  is_pinned: engagement.pinned,
})

/**
 * Follows or unfollows the author. A failure shows a toast: after using the menu, nobody watches
 * the header's follow button.
 */
async function toggleFollowing({ state, toggleFollow }: PostEngagement): Promise<void> {
  const { showToast } = dialogsUntilSignOut()
  if ((await toggleFollow()) !== undefined) return
  const t = getT()
  showToast({
    title: t(state.following ? 'postMenu.unfollowFailed' : 'postMenu.followFailed'),
    preset: 'error',
  })
}

async function togglePinned({ state, togglePin }: PostEngagement): Promise<void> {
  const { showToast } = dialogsUntilSignOut()
  const t = getT()
  try {
    await togglePin()
    showToast({
      title: t(state.pinned ? 'postCard.unpinDone' : 'postCard.pinDone'),
      preset: 'done',
    })
  } catch {
    showToast({ title: t('postCard.pinFailed'), preset: 'error' })
  }
}

async function toggleSaved(post: FeedItem, callbacks?: PostCallbacks): Promise<void> {
  const { showToast } = dialogsUntilSignOut()
  const t = getT()
  try {
    const { saved } = await toggleSavedPost(post)
    callbacks?.onSaveToggle?.(getFeedItemStableKey(post), saved)
    showToast({ title: t(saved ? 'postCard.saved' : 'postCard.unsaved'), preset: 'done' })
  } catch {
    showToast({ title: t('postCard.notSaved'), preset: 'error' })
  }
}

/** How many donors or takers the author has accepted: if the post is deleted, they come in vain. */
async function countAcceptedResponses(post: FeedItem): Promise<number> {
  if (!post.blood_request && !post.product_request) return 0
  const key = getFeedItemStableKey(post)
  const requests = cachedDonorRequests(key) ?? (await loadOwnerDonorRequests(key).catch(() => []))
  return requests.filter(({ status }) => status === 'ACCEPTED').length
}

/**
 * Asks, then removes the post from the lists at once. The question mentions accepted donors or
 * takers, who would come in vain. Promotions of the post are stopped and refunded before it is
 * deleted. If a step fails or is declined, the post is put back.
 */
export async function deleteOwnPost(post: FeedItem, callbacks?: PostCallbacks): Promise<void> {
  const { askToConfirm, showToast } = dialogsUntilSignOut()
  const t = getT()
  const session = sessionNumber()
  // Another phone may have started promotions: load them while the person reads the question.
  const campaignsLoaded = fetchAdCampaigns().catch(() => {})
  const getLiveCampaigns = () => listLiveCampaigns(isForPost([post.post_id, post.id]))
  const acceptedCount = await countAcceptedResponses(post)
  const message = acceptedCount
    ? t('postMenu.awaited', { count: formatDigits(acceptedCount, translator.language) })
    : t('postMenu.deleteMessage')
  const confirmDeletion = (campaigns: AdCampaign[]) =>
    campaigns.length
      ? askToEndPromotions(campaigns, 'delete', message)
      : askToConfirm(t('postMenu.deleteTitle'), message, t('postMenu.delete'), true)
  const shownCampaigns = getLiveCampaigns()
  if (!(await confirmDeletion(shownCampaigns))) return
  const key = getFeedItemStableKey(post)
  callbacks?.onDeleteSuccess?.(key)
  try {
    await campaignsLoaded
    const campaigns = getLiveCampaigns()
    const isConfirmed =
      shownCampaigns.length > 0 || campaigns.length === 0 || (await confirmDeletion(campaigns))
    if (session !== sessionNumber()) return
    if (!isConfirmed) return callbacks?.onDeleteFailed?.(key)
    await stopAdCampaigns(campaigns)
    await deletePost(post.id)
    // Lists cached on the phone still contain the post.
    hidePost(key)
    void forgetSavedPost(hasPostKey(key))
    if (post.contestId) notifyContestChange()
  } catch (error) {
    callbacks?.onDeleteFailed?.(key)
    showToast({
      title: t('postCard.notDeleted'),
      message: extractApiErrorMessage(error, t('postCard.notDeletedMessage')),
      preset: 'error',
    })
  }
}

/** Pages cannot be blocked: a page's id may also be that of an unrelated person. */
export const mayBlock = (post: FeedItem): boolean =>
  !pageIdOf(post.userDetails) && !!post.userDetails.userId

/**
 * Blocks the author for the person, not for the page that they act as. `pageName`: that page,
 * to explain this before they confirm.
 */
export async function blockAuthor(
  post: FeedItem,
  callbacks?: PostCallbacks,
  pageName?: string,
): Promise<void> {
  const { userId } = post.userDetails
  if (!userId || !mayBlock(post) || !requireSignIn()) return
  const { showToast } = dialogsUntilSignOut()
  const t = getT()
  const title = t('postMenu.blockTitle', { name: quoted(post.userDetails.name) })
  const message = pageName
    ? t('postMenu.blockAsYourself', { page: pageName })
    : t('postMenu.blockMessage')
  if (!(await askToConfirm(title, message, t('postMenu.block'), true))) return
  const author = authorKey(post.userDetails)
  callbacks?.onBlock?.(author)
  try {
    await blockUser(userId)
    showToast({ title: t('postCard.blocked'), preset: 'done' })
  } catch (error) {
    callbacks?.onBlockFailed?.(author)
    showToast({
      title: t('postCard.notBlocked'),
      message: extractApiErrorMessage(error),
      preset: 'error',
    })
  }
}

/** Edits a post as its author: while acting as a page, people can also edit their own posts. */
function editPost(post: FeedItem, actingPage?: ActivePage): void {
  if (!appNavigationRef.isReady()) return
  appNavigationRef.navigate('CreatePostStack', {
    screen: 'CreatePostScreen',
    params: {
      editing: postRouteCache.put(getFeedItemStableKey(post), post),
      actsAs: pageIdOf(post.userDetails) ? actingPage?.id : 'oneself',
    },
  })
}

interface MenuContext {
  /** The whole post with its latest state, even if the card shows only one of its photos. */
  post: FeedItem
  engagement: PostEngagement
  callbacks?: PostCallbacks
  /** The page that the viewer acts as. */
  actingPage?: ActivePage
  onShare(): void
  onHide(): void
}

/** Does what was chosen in the menu of a post. */
export function handleMenuAction(
  action: ReportSheetAction,
  { post, engagement, callbacks, actingPage, onShare, onHide }: MenuContext,
): void {
  if (action === 'share') onShare()
  else if (action === 'edit') editPost(post, actingPage)
  else if (action === 'delete') void deleteOwnPost(post, callbacks)
  else if (action === 'block') void blockAuthor(post, callbacks, actingPage?.name)
  else if (action === 'not_interested') onHide()
  else if (action === 'save') void toggleSaved(post, callbacks)
  else if (action === 'pin' || action === 'unpin') void togglePinned(engagement)
  else if (action === 'follow' || action === 'unfollow') void toggleFollowing(engagement)
}
