/*
 * Turns an offer into the props of a RequestPanel, with wording that depends on whether it is
 * food. offerState weighs the offer against the current time and gives the chip as well as the
 * open and expired flags, which then steer the buttons and the date line. The author gets the
 * responses button and the summary of accepted people, while others can ask for the offer only
 * under the conditions checked in the list of buttons.
 */
import { useAppNavigation } from '@/Core/Navigation/routes'
import { toDhakaClock } from '@/Core/Network'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { useNow } from '@/Presentation/Hooks/useNow'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ProductRequest } from '@/Services/Posts/reading/records'
import { AcceptedDonorSummary } from './AcceptedDonorSummary'
import { type PanelButton, type RequestCardProps, RequestPanel } from './RequestPanel'
import {
  isFoodOffer,
  offerCategory,
  offerCondition,
  offerState,
  requestDate,
  requestPrice,
} from './requestRules'

interface ProductRequestCardProps extends RequestCardProps {
  offer: ProductRequest
  postCategory?: string
  /** Whether the viewer may ask for the offered food or item. */
  mayRequestOffer: boolean
}

/** Food or things that somebody gives away or sells. */
export function ProductRequestCard({
  offer,
  postCategory,
  postId,
  isOwn,
  localDonationStatus,
  acceptedDonors,
  openAnswers,
  mayRequestOffer,
}: ProductRequestCardProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  // Decides the icon, the fallback title and subtitle, and whether the condition is shown: food
  // leaves it out even if the offer has one.
  const isFood = isFoodOffer({ product_request: offer, postCategory })
  // The time from useNow goes through toDhakaClock before the comparison, so offerState must be
  // given this converted clock and not the plain time.
  const { isOpen, isExpired, label, colour } = offerState(offer, toDhakaClock(useNow()))
  // When this is empty, the date line is left out. Once the offer has expired the date stays, but
  // its label changes to expiredOn and its colour to #DC2626, which RequestPanel lightens to
  // #F87171 in dark mode.
  const until = requestDate(offer.available_until, language)

  const detailsButton: PanelButton = {
    label: t('createPost.specialPost.viewDetails'),
    onPress: () => navigation.navigate('ProductRequestDetailsScreen', { postId }),
  }
  // Comes first on somebody else's offer when it is open, mayRequestOffer is true and the viewer
  // has no answer yet. If one of these fails, only the details button is left.
  const respondButton: PanelButton = {
    label: t('createPost.specialPost.collectNow'),
    isMain: true,
    onPress: () => navigation.navigate('ProductRequestRespondScreen', { postId }),
  }
  const responsesButton: PanelButton = {
    label: t('createPost.specialPost.requestResponsesTitle'),
    isMain: true,
    onPress: openAnswers,
  }
  return (
    <RequestPanel
      badge={<Icon name={isFood ? 'fast-food' : 'cube'} size={22} color={palette.on_primary} />}
      title={
        offer.title ||
        t(isFood ? 'createPost.forms.food.title' : 'createPost.forms.essentials.title')
      }
      subtitle={
        offerCategory(offer, language) ||
        t(isFood ? 'createPost.categoryTabs.food' : 'createPost.specialPost.product')
      }
      chip={{ label: t(`createPost.specialPost.status.${label}`).toUpperCase(), colour }}
      facts={[
        offer.quantity > 0 && {
          icon: 'layers-outline',
          label: t('createPost.specialPost.quantity'),
          value: formatDigits(offer.quantity, language),
        },
        { icon: 'pricetag-outline', value: requestPrice(offer, language, t) },
        !isFood &&
          !!offer.condition && {
            icon: 'sparkles-outline',
            label: t('createPost.specialPost.condition'),
            value: offerCondition(offer, t),
          },
        !!offer.location && { icon: 'location-outline', value: offer.location },
        !!until && {
          icon: 'time-outline',
          label: t(
            isExpired
              ? 'createPost.specialPost.expiredOn'
              : 'createPost.specialPost.availableUntil',
          ),
          value: until,
          colour: isExpired ? '#DC2626' : undefined,
        },
      ]}
      answerStatus={localDonationStatus}
      statusTexts={{
        ACCEPTED: t('createPost.specialPost.requestAccepted'),
        REJECTED: t('createPost.specialPost.requestRejected'),
        waiting: t('createPost.specialPost.requestSent'),
      }}
      buttons={
        isOwn
          ? [detailsButton, responsesButton]
          : isOpen && mayRequestOffer && !localDonationStatus
            ? [respondButton, detailsButton]
            : [detailsButton]
      }
    >
      {isOwn && (
        <AcceptedDonorSummary
          postId={postId}
          isOffer
          acceptedDonors={acceptedDonors}
          onList={openAnswers}
        />
      )}
    </RequestPanel>
  )
}
