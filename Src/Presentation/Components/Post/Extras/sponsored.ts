import type { ActivePage } from '@/Core/ActiveProfile/ActiveProfile'
import { idText } from '@/Core/ids'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { extractApiErrorMessage } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { openOutside } from '@/Platform/phone/links'
import { translator } from '@/Presentation/Translations/translator'
import { fetchPage } from '@/Services/Pages/pages'
import { pageOf } from '@/Services/Posts/postAuthor'
import type { FeedItem } from '@/Services/Posts/records'
import type { CallToAction } from '../Card/postRules'
import {
  ComesLater,
  encodePersistedPostPayload,
  ensureMessageConversation,
  type MessagePeer,
  recordAdCampaignClick,
  recordAdCampaignFollow,
  sendMessageInConversation,
} from '../Card/upcoming'
import type { PostEngagement } from '../Engagement/usePostEngagement'

const filled = (text?: string | null) => text?.trim() || undefined

/** Runs what the advertiser's button stands for. */
export async function runCallToAction(
  { key, address }: CallToAction,
  post: FeedItem,
  engagement: PostEngagement,
  actingPage?: ActivePage,
): Promise<void> {
  const campaignId = post.sponsoredMeta?.campaignId
  const event = campaignId && { campaignId, postId: post.id, token: Store.getState().user.token }
  if (event) recordAdCampaignClick(event)
  if (key === 'FOLLOW') {
    const isFollowing = await engagement.toggleFollow()
    if (event && isFollowing) recordAdCampaignFollow(event)
  } else if (key === 'SEND_MESSAGE') {
    await messageAuthor(post, engagement.now.friendship, actingPage)
  } else if (address && !(await openOutside(address))) {
    const t = translator.texts()
    await showAlert(t('postCard.noLinkTitle'), t('postCard.noLinkMessage'))
  }
}

/** Who answers for the author: a page's owner reads its messages. */
async function peerOf(post: FeedItem, token: string): Promise<MessagePeer | undefined> {
  const { name, image, is_verified: isVerified, userId } = post.userDetails
  const shown = { name, image, isVerified }
  const targetPageId = pageOf(post.userDetails)
  if (!targetPageId) {
    const person = idText(userId)
    return person ? { ...shown, userId: person, preferInbox: false } : undefined
  }
  const page = await fetchPage(targetPageId, token).catch(() => undefined)
  const owner = page?.responseObject?.ownerUserId
  return owner
    ? { ...shown, userId: owner, targetPageId, preferInbox: true, allowMessagesFrom: 'EVERYONE' }
    : undefined
}

const payloadOf = (post: FeedItem): string => {
  const { name, image, userId } = post.userDetails
  const page = pageOf(post.userDetails)
  return encodePersistedPostPayload({
    postId: String(post.id),
    postDetails: filled(post.postDetails),
    imageUrl:
      filled(post.images?.[0]) ??
      filled(post.feelsData?.videoThumbnail) ??
      filled(post.media?.[0]?.media_url),
    authorName: name,
    authorAvatar: image,
    authorUserId: page ? undefined : idText(userId),
    authorPageId: page,
  })
}

/** Sends the post to its author and opens the conversation. */
async function messageAuthor(
  post: FeedItem,
  friendshipStatus: string | undefined,
  actingPage?: ActivePage,
): Promise<void> {
  const t = translator.texts()
  const { token, user: currentUser } = Store.getState().user
  if (!token || !currentUser) {
    return showAlert(t('postCard.signInTitle'), t('postCard.signInToMessage'))
  }
  if (!post.id) return showAlert(t('postCard.noMessageTitle'), t('postCard.notReady'))
  const peer = await peerOf(post, token)
  if (!peer) return showAlert(t('postCard.noMessageTitle'), t('postCard.noMessageYet'))

  const sender = { token, currentUser, senderPageId: actingPage?.id }
  try {
    const { id: conversationId } = await ensureMessageConversation({
      ...sender,
      peer: { ...peer, friendshipStatus },
    })
    await sendMessageInConversation({
      ...sender,
      conversationId,
      kind: 'text',
      content: payloadOf(post),
      senderPageName: actingPage?.name,
      senderPageAvatar: actingPage?.image ?? undefined,
      senderPageVerified: actingPage && Boolean(actingPage.is_verified),
    })
    if (!appNavigationRef.isReady()) return
    appNavigationRef.navigate('MessageStack', {
      screen: 'MessageThreadScreen',
      params: { conversationId },
    })
  } catch (error) {
    if (error instanceof ComesLater) {
      showToast({ title: t('postCard.comesLater') })
    } else {
      await showAlert(
        t('postCard.notSentTitle'),
        extractApiErrorMessage(error, t('postCard.sendAgain')),
      )
    }
  }
}
