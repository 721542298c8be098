/*
 * Shows an offer of food or things as a summary card followed by a card of details. RequestScreen
 * loads the post named by the route and passes it to Details, which reads the offer from it.
 * Details receives the whole post, not just the offer, because the helpers for the kind, the title
 * and the food check work on the post.
 */
import { useRouteParams } from '@/Core/Navigation/routes'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { Card } from '@/Presentation/Components/Cards/Card'
import {
  isFoodOffer,
  offerCategory,
  offerCondition,
  requestDate,
  requestPrice,
} from '@/Presentation/Post/Requests/requestRules'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { RequestScreen } from './RequestScreen'
import { DirectionsTile, InfoTile, SideBySide, SummaryCard } from './requestParts'
import { offerKind, offerTitle } from './requestTexts'

/** All details of an offer of food or things. */
export function ProductRequestDetailsScreen() {
  const { postId } = useRouteParams<'ProductRequestDetailsScreen'>()
  const { t } = useTranslation()
  return (
    <RequestScreen
      name="ProductRequestDetailsScreen"
      postId={postId}
      titleOf={() => t('createPost.specialPost.viewDetails')}
    >
      {(post) => <Details post={post} />}
    </RequestScreen>
  )
}

function Details({ post }: { post: FeedItem }) {
  const { t, language } = useTranslation()
  const offer = post.product_request
  // RequestScreen renders any post that loads, so the offer can be absent. The body then stays
  // empty, and the code below can read the offer's fields.
  if (!offer) return null
  // The condition tile is shown for things but left out for food.
  const isFood = isFoodOffer(post)
  // Used as the summary's kind, and again as its text when the offer yields no category.
  const kind = offerKind(post, t)
  // Worked out once because the badge and the price tile show the same text.
  const price = requestPrice(offer, language, t)
  return (
    <>
      <SummaryCard
        kind={kind}
        title={offerTitle(post, t)}
        text={offerCategory(offer, language) || kind}
        end={<Badge text={price} />}
      >
        <SideBySide>
          <InfoTile
            isBoxed
            label={t('createPost.specialPost.quantity')}
            value={formatDigits(offer.quantity || 0, language)}
          />
          <DirectionsTile place={offer} />
        </SideBySide>
      </SummaryCard>
      <Card title={t('createPost.specialPost.moreInformation')}>
        <InfoTile label={t('createPost.specialPost.priceLabel')} value={price} />
        {!isFood && (
          <InfoTile
            label={t('createPost.specialPost.condition')}
            value={offerCondition(offer, t)}
          />
        )}
        <InfoTile label={t('createPost.forms.blood.locationLabel')} value={offer.location} />
        <InfoTile
          label={t('createPost.specialPost.availableUntil')}
          value={requestDate(offer.available_until, language)}
        />
        <InfoTile hasLinks label={t('createPost.forms.blood.contactLabel')} value={offer.contact} />
        <InfoTile
          hasLinks
          label={t('createPost.forms.blood.additionalDetailsLabel')}
          value={offer.description}
        />
      </Card>
    </>
  )
}
