import type { ActivePage } from '@/Core/ActiveProfile/ActiveProfile'
import { idToString } from '@/Core/ids'
import { nonEmptyText } from '@/Core/parsers'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { showAlert } from '@/Platform/dialogs/alert'
import { openExternalLink } from '@/Platform/otherApps/links'
import { oneAtATime } from '@/Platform/phone/oneAtATime'
import {
  openConversationWith,
  type PostForChat,
} from '@/Presentation/Messages/openConversationWith'
import type { CallToAction } from '@/Presentation/Post/Card/postRules'
import type { PostEngagement } from '@/Presentation/Post/Engagement/usePostEngagement'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { translator } from '@/Presentation/Translations/translator'
import { recordAdCampaignClick, recordAdCampaignFollow } from '@/Services/Ads/adEvents'
import type { ConversationPeer } from '@/Services/Messages/conversations'
import { fetchPage } from '@/Services/Pages/pages'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { postShareLink } from '@/Services/Posts/sending/shareLink'

/** Runs the action of the advertiser's button, and records the click. */
export async function runSponsoredAction(
  { key, url }: CallToAction,
  post: FeedItem,
  engagement: PostEngagement,
  actingPage?: ActivePage,
): Promise<void> {
  const campaignId = post.sponsoredMeta?.campaignId
  const event = campaignId && { campaignId, postId: post.id || campaignId }
  if (event) recordAdCampaignClick(event)
  if (key === 'FOLLOW') {
    const newFollowing = await engagement.toggleFollow()
    if (event && newFollowing) recordAdCampaignFollow(event)
  } else if (key === 'SEND_MESSAGE') {
    if (requireSignIn()) await messagePostAuthor(post, engagement.state.friendship, actingPage)
  } else if (url && !(await openExternalLink(url))) {
    const t = translator.getT()
    await showAlert(t('postCard.noLinkTitle'), t('postCard.noLinkMessage'))
  }
}

/** The author of a post or, if a page posted it, the page's owner. `undefined`: unknown. */
async function resolveMessagePeer(post: FeedItem): Promise<ConversationPeer | undefined> {
  const { name, image, is_verified: isVerified, userId } = post.userDetails
  const profile = { name, image, isVerified }
  const targetPageId = pageIdOf(post.userDetails)
  if (!targetPageId) {
    const authorId = idToString(userId)
    return authorId ? { ...profile, userId: authorId } : undefined
  }
  const page = await fetchPage(targetPageId).catch(() => undefined)
  const ownerId = page?.ownerUserId
  return ownerId
    ? { ...profile, userId: ownerId, targetPageId, allowMessagesFrom: 'EVERYONE' }
    : undefined
}

const buildPostMessageContent = (post: FeedItem): PostForChat => {
  const { name, image, userId } = post.userDetails
  const pageId = pageIdOf(post.userDetails)
  return {
    postId: String(post.id),
    postDetails: nonEmptyText(post.postDetails),
    imageUrl:
      nonEmptyText(post.images?.[0]) ??
      nonEmptyText(post.feelsData?.videoThumbnail) ??
      nonEmptyText(post.media?.[0]?.media_url),
    authorName: name,
    authorAvatar: image,
    authorUserId: pageId ? undefined : idToString(userId),
    authorPageId: pageId,
    link: postShareLink(post.id, post.postTemplateType),
  }
}

/** Opens the chat with the author and shares the post there; once, even if pressed twice. */
const messagePostAuthor = oneAtATime(
  async (
    post: FeedItem,
    friendshipStatus: string | undefined,
    actingPage?: ActivePage,
  ): Promise<void> => {
    const { showAlert } = dialogsUntilSignOut()
    const t = translator.getT()
    if (!post.id) return showAlert(t('postCard.noMessageTitle'), t('postCard.notReady'))
    const session = sessionNumber()
    const peer = await resolveMessagePeer(post)
    if (session !== sessionNumber()) return
    if (!peer) return showAlert(t('postCard.noMessageTitle'), t('postCard.noMessageYet'))
    await openConversationWith(
      { ...peer, friendshipStatus },
      { senderPageId: actingPage?.id, post: buildPostMessageContent(post) },
    )
  },
)
