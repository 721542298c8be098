import { useAppNavigation } from '@/Core/Navigation/routes'
import { useDonationStatus, useDonorRequests } from '@/Services/Donations/donationAnswers'
import { getFeedItemStableKey } from '@/Services/Posts/mapPost'
import type { FeedItem } from '@/Services/Posts/records'
import { BloodRequestCard } from './BloodRequestCard'
import { ProductRequestCard } from './ProductRequestCard'

interface RequestPanelsProps {
  post: FeedItem
  isOwn: boolean
}

/** What a post asks for or offers, and the way to an answer. */
export function RequestPanels({ post, isOwn }: RequestPanelsProps) {
  const { blood_request: blood, product_request: offer, postCategory } = post
  const navigation = useAppNavigation()
  const requestPostId = getFeedItemStableKey(post)
  const localDonationStatus = useDonationStatus(isOwn ? null : requestPostId)
  const responses = useDonorRequests(isOwn ? requestPostId : null)
  const acceptedDonors = responses.filter(({ status }) => status === 'ACCEPTED')
  const openResponses = () =>
    navigation.navigate('RequestDonorListScreen', { postId: requestPostId })
  const common = {
    postId: requestPostId,
    isOwn,
    localDonationStatus,
    acceptedDonors,
    openResponses,
  }
  return (
    <>
      {blood && <BloodRequestCard {...common} request={blood} />}
      {offer && <ProductRequestCard {...common} offer={offer} postCategory={postCategory} />}
    </>
  )
}
