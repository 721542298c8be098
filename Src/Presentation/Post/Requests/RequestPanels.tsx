import { ActorProvider, useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, type WithActor } from '@/Core/Navigation/routes'
import { useDonationAnswers, useDonationStatus } from '@/Services/Donations/donationAnswers'
import { useMyPage } from '@/Services/Pages/ownPages'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { toActivePage } from '@/Services/Profiles/ownProfile'
import { hasPagePermission } from '@/Services/Profiles/profile'
import { BloodRequestCard } from './BloodRequestCard'
import { ProductRequestCard } from './ProductRequestCard'

interface RequestPanelsProps {
  post: FeedItem
  isOwn: boolean
}

/**
 * The request or offer in a post, with buttons to answer. For a page's post, everyone who may post
 * for the page sees the answers and handles them as the page, even while acting as themselves.
 */
export function RequestPanels({ post, isOwn }: RequestPanelsProps) {
  const { rights } = useActor()
  const pageId = pageIdOf(post.userDetails) ?? null
  const page = useMyPage(pageId)
  // Nobody can request their own offer. `Panels` cannot decide this: its `isOwn` is also false for
  // own posts whose answers the person may not handle.
  const mayRequestOffer = !isOwn
  if (!page) {
    const mayHandleAnswers = pageId === null || rights.can_create_posts
    return (
      <Panels post={post} isOwn={isOwn && mayHandleAnswers} mayRequestOffer={mayRequestOffer} />
    )
  }
  if (!hasPagePermission(page, 'can_create_posts')) {
    return <Panels post={post} isOwn={false} mayRequestOffer={mayRequestOffer} />
  }
  return (
    <ActorProvider selection={{ type: 'page', page: toActivePage(page) }}>
      <Panels post={post} isOwn actsAs={page.id} />
    </ActorProvider>
  )
}

interface PanelsProps extends RequestPanelsProps, WithActor {
  mayRequestOffer?: boolean
}

function Panels({ post, isOwn, actsAs, mayRequestOffer = false }: PanelsProps) {
  const { blood_request: blood, product_request: offer, postCategory } = post
  const navigation = useAppNavigation()
  const requestPostId = getFeedItemStableKey(post)
  const localDonationStatus = useDonationStatus(isOwn ? null : requestPostId)
  const answers = useDonationAnswers(isOwn ? requestPostId : null)
  const acceptedDonors = answers.filter(({ status }) => status === 'ACCEPTED')
  const openAnswers = () =>
    navigation.navigate('RequestDonorListScreen', { postId: requestPostId, actsAs })
  const commonProps = {
    postId: requestPostId,
    isOwn,
    localDonationStatus,
    acceptedDonors,
    openAnswers,
  }
  return (
    <>
      {blood && <BloodRequestCard {...commonProps} request={blood} />}
      {offer && (
        <ProductRequestCard
          {...commonProps}
          offer={offer}
          postCategory={postCategory}
          mayRequestOffer={mayRequestOffer}
        />
      )}
    </>
  )
}
