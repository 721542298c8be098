/*
 * Turns a blood request into the props of a RequestPanel: the blood group as badge, the bags as
 * subtitle, and patient, hospital, date and place as facts, each left out when empty. The
 * request's status decides the chip and, together with isOwn and the viewer's own answer, the
 * buttons. The author also gets an AcceptedDonorSummary below them, and openAnswers serves both
 * the responses button and the list button of that summary.
 */
import { useAppNavigation } from '@/Core/Navigation/routes'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { BloodRequest } from '@/Services/Posts/reading/records'
import { AcceptedDonorSummary } from './AcceptedDonorSummary'
import { type PanelButton, type RequestCardProps, RequestPanel } from './RequestPanel'
import { END_COLOURS, requestDate } from './requestRules'

/**
 * Maps the statuses that end a request to the last part of their translation key, which is also
 * their key in END_COLOURS.
 */
const END_LABELS = { FULFILLED: 'fulfilled', CANCELLED: 'cancelled' } as const
/**
 * Spelled as in the translation keys; the request has the same words in capitals.
 */
const URGENCIES = ['Low', 'Medium', 'High', 'Critical'] as const

/** Who needs blood, how much, where and when. */
export function BloodRequestCard({
  request,
  postId,
  isOwn,
  localDonationStatus,
  acceptedDonors,
  openAnswers,
}: RequestCardProps & { request: BloodRequest }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  // A falsy result drops the date line from the facts.
  const neededDate = requestDate(request.needed_date, language)
  const isOpen = request.status === 'ACTIVE'
  // A status missing from END_LABELS gives 'expired'. That includes ACTIVE, but the label is read
  // only when the request isn't open. CANCELLED gives 'cancelled'.
  const endLabel = END_LABELS[request.status as keyof typeof END_LABELS] ?? 'expired'
  // HIGH finds 'High', whose translation key ends in urgency.High. A level outside the list gives
  // undefined, and an open request then has no chip at all.
  const urgency = URGENCIES.find((level) => level.toUpperCase() === request.urgency_level)

  const detailsButton: PanelButton = {
    label: t('createPost.specialPost.viewDetails'),
    onPress: () => navigation.navigate('BloodRequestDetailsScreen', { postId }),
  }
  // Offered only to others, while the request is ACTIVE and they have no answer yet. Any existing
  // status hides it, so a viewer whose answer was REJECTED doesn't get the button back.
  const respondButton: PanelButton = {
    label: t('createPost.specialPost.donateNow'),
    isMain: true,
    onPress: () => navigation.navigate('BloodRequestRespondScreen', { postId }),
  }
  const responsesButton: PanelButton = {
    label: t('createPost.specialPost.seeDonorList'),
    isMain: true,
    onPress: openAnswers,
  }
  return (
    <RequestPanel
      badge={
        <CommonTypography
          variant="semiRegular"
          fontFamily="Bold"
          allowFontScaling={false}
          color="on_primary"
        >
          {request.blood_group}
        </CommonTypography>
      }
      title={t('createPost.specialPost.bloodNeeded')}
      subtitle={t('createPost.specialPost.bagsNeeded', {
        count: formatDigits(request.bag_count, language),
      })}
      chip={
        isOpen
          ? urgency && {
              label: t(`createPost.specialPost.urgency.${urgency}`).toUpperCase(),
              colour: palette.primaryText,
            }
          : {
              label: t(`createPost.specialPost.status.${endLabel}`).toUpperCase(),
              colour: END_COLOURS[endLabel],
            }
      }
      facts={[
        !!request.patient_name && {
          icon: 'person-outline',
          label: t('createPost.preview.patient'),
          value: request.patient_name,
        },
        !!request.hospital_name && {
          icon: 'business-outline',
          label: t('createPost.preview.hospital'),
          value: request.hospital_name,
        },
        !!neededDate && {
          icon: 'calendar-outline',
          label: t('createPost.specialPost.date'),
          value: neededDate,
        },
        !!request.location && { icon: 'location-outline', value: request.location },
      ]}
      answerStatus={localDonationStatus}
      statusTexts={{
        ACCEPTED: t('createPost.specialPost.donationAccepted'),
        REJECTED: t('createPost.specialPost.donationRejected'),
        waiting: t('createPost.specialPost.donationRequested'),
      }}
      buttons={
        isOwn
          ? [detailsButton, responsesButton]
          : isOpen && !localDonationStatus
            ? [respondButton, detailsButton]
            : [detailsButton]
      }
    >
      {isOwn && (
        <AcceptedDonorSummary
          postId={postId}
          acceptedDonors={acceptedDonors}
          onList={openAnswers}
        />
      )}
    </RequestPanel>
  )
}
