/*
 * Shows a single answer in full and lets the post's owner decide on it. RequestScreen supplies the
 * post, while the answer is looked up in the shared donation answers by the id from the route.
 * Details shows the sender, their data and a summary of the post, and adds Contact once the answer
 * is accepted. Decision sits in the fixed footer and sends the choice through useDecision, which
 * then shows a message and closes the screen. Blood requests and offers share this path and differ
 * in wording and in which summary appears.
 */
import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useClose, useRouteParams } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { openExternalLink } from '@/Platform/otherApps/links'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Card } from '@/Presentation/Components/Cards/Card'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { isOwnPost } from '@/Presentation/Post/Card/postRules'
import { donorName, openDonorConversation } from '@/Presentation/Post/Requests/donorConversation'
import { PanelButtons } from '@/Presentation/Post/Requests/RequestPanel'
import { requestDate, requestPrice } from '@/Presentation/Post/Requests/requestRules'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { decideDonationAnswer, useDonationAnswers } from '@/Services/Donations/donationAnswers'
import type { DonorRequest } from '@/Services/Donations/donorRequest'
import type { BloodRequest, FeedItem } from '@/Services/Posts/reading/records'
import { DonationStatusBadge } from './DonationStatusBadge'
import { RequestScreen } from './RequestScreen'
import { InfoTile, SideBySide, SummaryCard } from './requestParts'
import { formatRequestRelativeTime, offerKind, offerTitle } from './requestTexts'

/**
 * Shared by the call button and the accept button, so both keep the same green.
 */
const GREEN = '#16A34A'

/**
 * One answer to the viewer's own request or offer: who sent it, and their message. While it is
 * pending, it can be accepted or rejected.
 */
export function RequestDonorDetailsScreen() {
  // The route parameter called `donation` holds the id of the answer.
  const { postId, donation: answerId } = useRouteParams<'RequestDonorDetailsScreen'>()
  const { t } = useTranslation()
  // Looked up on each render instead of being carried in the route, so the screen follows changes
  // to the stored answer. The comparison is strict, so the id must have the same type in both
  // places. Without a match this is undefined: the body shows a notice and the footer renders
  // nothing.
  const answer = useDonationAnswers(postId).find(({ id }) => id === answerId)
  // Until the post is loaded this gives the blood request wording, because a missing post counts
  // as having no offer.
  const titleOf = (post?: FeedItem) =>
    t(
      post?.product_request
        ? 'createPost.specialPost.requestResponseDetailsTitle'
        : 'createPost.specialPost.requesterDetailsTitle',
    )
  return (
    <RequestScreen
      name="RequestDonorDetailsScreen"
      postId={postId}
      titleOf={titleOf}
      footer={(post) => answer && <Decision post={post} postId={postId} answer={answer} />}
    >
      {(post) =>
        answer ? (
          <Details post={post} answer={answer} />
        ) : (
          <LoadNotice title={t('createPost.specialPost.requestGone')} />
        )
      }
    </RequestScreen>
  )
}

/**
 * Returns the press handler shared by the header card and the footer button. Without a user id a
 * press does nothing. The name and image already at hand travel along as `known`.
 */
function useOpenProfile({ donor }: DonorRequest) {
  const navigation = useAppNavigation()
  const { user_id: userId, name, image } = donor
  return () =>
    userId && navigation.navigate('PublicProfileScreen', { userId, known: { name, image } })
}

/**
 * Puts the sender first, then the contact buttons, their data and the post's summary. Blood
 * requests and offers are tested separately, so each summary depends only on its own part of the
 * post. The blood group tile appears only for a blood request.
 */
function Details({ post, answer }: { post: FeedItem; answer: DonorRequest }) {
  const { t, language } = useTranslation()
  const openProfile = useOpenProfile(answer)
  const { donor, status, donorType, otherBrief, createdAt } = answer
  const { blood_request: blood, product_request: offer } = post
  // Only the exact value 'other' selects the wording for another person; anything else counts as
  // the sender answering for themselves. For example, 'other' gives `otherDonorResponse` on a
  // blood request and `otherTakerResponse` on an offer.
  const isOther = donorType === 'other'
  // One name serves the avatar, the card title and the accessibility label, so they agree.
  const name = donorName(answer)
  return (
    <>
      <Pressable
        role="link"
        aria-label={`${name}, ${t('createPost.specialPost.openRequesterProfile')}`}
        onPress={openProfile}
      >
        <SummaryCard
          start={<FeedAvatar image={donor.image} name={name} size={58} />}
          title={name}
          text={formatRequestRelativeTime(createdAt, t, language)}
          end={<DonationStatusBadge status={status} />}
        />
      </Pressable>
      {status === 'ACCEPTED' && <Contact answer={answer} isOffer={Boolean(offer)} />}
      <Card title={t('createPost.specialPost.requesterEssentialDetails')}>
        {blood && (
          <InfoTile label={t('createPost.specialPost.bloodGroupLabel')} value={donor.blood_group} />
        )}
        <InfoTile
          hasLinks
          label={t('createPost.forms.blood.contactLabel')}
          value={donor.phone_number}
        />
        <InfoTile label={t('createPost.forms.blood.locationLabel')} value={donor.location} />
        <InfoTile
          label={t('createPost.specialPost.responseTypeLabel')}
          value={
            blood
              ? t(`createPost.specialPost.${isOther ? 'otherDonorResponse' : 'selfDonorResponse'}`)
              : t(`createPost.specialPost.${isOther ? 'otherTakerResponse' : 'selfTakerResponse'}`)
          }
        />
        {otherBrief && (
          <InfoTile
            hasLinks
            label={t('createPost.specialPost.requesterMessageLabel')}
            value={otherBrief}
          />
        )}
      </Card>
      {blood && <BloodSummary request={blood} />}
      {offer && <OfferSummary post={post} />}
    </>
  )
}

/** Buttons to call or message somebody whose answer was accepted. */
function Contact({ answer, isOffer }: { answer: DonorRequest; isOffer: boolean }) {
  const { t } = useTranslation()
  const { pageId } = useActor()
  // Reaches the alert in two cases: there is no phone number, or opening the `tel:` link gives a
  // falsy result. With no number, `&&` stops before the link is tried. After a successful opening
  // the early return skips the alert.
  const call = async () => {
    const { phone_number: number } = answer.donor
    if (number && (await openExternalLink(`tel:${number}`))) return
    await showAlert(
      t('createPost.specialPost.contactUnavailableTitle'),
      t('createPost.specialPost.contactUnavailableBody'),
    )
  }
  return (
    <Card
      title={t(
        isOffer
          ? 'createPost.specialPost.contactTakerTitle'
          : 'createPost.specialPost.contactAcceptedDonorTitle',
      )}
    >
      <PanelButtons
        buttons={[
          {
            label: t(
              isOffer ? 'createPost.specialPost.call' : 'createPost.specialPost.callAcceptedDonor',
            ),
            icon: 'call',
            isMain: true,
            colour: GREEN,
            onPress: call,
          },
          {
            label: t(
              isOffer
                ? 'createPost.specialPost.message'
                : 'createPost.specialPost.messageAcceptedDonor',
            ),
            icon: 'chatbubble-ellipses',
            isMain: true,
            onPress: () => openDonorConversation(answer, pageId),
          },
        ]}
      />
    </Card>
  )
}

/**
 * Repeats the key facts of the viewer's own request below the answer. The contact and location
 * here belong to the request, whereas the similar tiles in Details belong to the person who
 * answered.
 */
function BloodSummary({ request }: { request: BloodRequest }) {
  const { t, language } = useTranslation()
  return (
    <Card title={t('createPost.specialPost.bloodRequestSummaryTitle')}>
      <InfoTile label={t('createPost.specialPost.bloodGroupLabel')} value={request.blood_group} />
      <SideBySide>
        <InfoTile
          label={t('createPost.specialPost.bagCountLabel')}
          value={formatDigits(request.bag_count, language)}
        />
        <InfoTile
          label={t('createPost.specialPost.neededDateLabel')}
          value={requestDate(request.needed_date, language)}
        />
      </SideBySide>
      <InfoTile label={t('createPost.preview.patient')} value={request.patient_name} />
      <InfoTile label={t('createPost.preview.hospital')} value={request.hospital_name} />
      <InfoTile label={t('createPost.forms.blood.locationLabel')} value={request.location} />
      <InfoTile
        label={t('createPost.forms.blood.medicalConditionLabel')}
        value={request.medical_condition}
      />
      <InfoTile label={t('createPost.forms.blood.contactLabel')} value={request.contact} />
    </Card>
  )
}

/**
 * Takes the whole post because `offerKind` and `offerTitle` need it, not just the offer.
 */
function OfferSummary({ post }: { post: FeedItem }) {
  const { t, language } = useTranslation()
  const offer = post.product_request
  // Details already checks for an offer before mounting this, but the type still allows none, so
  // the check is needed for the reads below.
  if (!offer) return null
  return (
    <Card title={t('createPost.specialPost.requestPostSummaryTitle')}>
      <InfoTile label={offerKind(post, t)} value={offerTitle(post, t)} />
      <SideBySide>
        <InfoTile
          label={t('createPost.specialPost.quantity')}
          value={formatDigits(offer.quantity || 0, language)}
        />
        <InfoTile
          label={t('createPost.specialPost.priceLabel')}
          value={requestPrice(offer, language, t)}
        />
      </SideBySide>
      <InfoTile label={t('createPost.forms.blood.locationLabel')} value={offer.location} />
      <InfoTile
        label={t('createPost.specialPost.availableUntil')}
        value={requestDate(offer.available_until, language)}
      />
    </Card>
  )
}

/**
 * Prepares the sending of one fixed outcome. Decision calls it once for accepting and once for
 * rejecting, so each button gets its own `press` and `busy`.
 */
function useDecision(
  postId: string,
  { id: answerId }: DonorRequest,
  status: 'ACCEPTED' | 'REJECTED',
) {
  const { t } = useTranslation()
  const close = useClose()
  // Success runs `onSuccess`. The texts for a failure and for an unclear outcome are passed
  // separately, since in the second case the decision may already have taken effect.
  return useSubmit({
    send: () => decideDonationAnswer(postId, answerId, status),
    onSuccess() {
      // Completes the translation key: 'ACCEPTED' leads to
      // `createPost.specialPost.donorAcceptedMessage`, and 'REJECTED' to
      // `createPost.specialPost.donorRejectedMessage`.
      const messageKey = status === 'ACCEPTED' ? 'donorAcceptedMessage' : 'donorRejectedMessage'
      // Deliberately not awaited, so the screen closes right away instead of waiting until the
      // message is dismissed.
      void showAlert(
        t('createPost.specialPost.successTitle'),
        t(`createPost.specialPost.${messageKey}`),
      )
      close()
    },
    failureTitle: t('createPost.errors.postFailedTitle'),
    unknownOutcomeDialog: [t('shared.unclear'), t('shared.tryAgainSafely')],
  })
}

interface DecisionProps {
  /**
   * Needed only to find out whether the active profile owns the post.
   */
  post: FeedItem
  postId: string
  answer: DonorRequest
}

/** Buttons to open the profile of who answered, and to accept or reject a pending answer. */
function Decision({ post, postId, answer }: DecisionProps) {
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const actor = useActor()
  const openProfile = useOpenProfile(answer)
  // Both hooks run on every render, even when the buttons are hidden, because React requires the
  // same hooks in the same order each time. Do not move them behind `mayDecide`.
  const accept = useDecision(postId, answer, 'ACCEPTED')
  const reject = useDecision(postId, answer, 'REJECTED')
  // Both conditions must hold: the answer is still pending, and the post belongs to the profile
  // now in use. Otherwise the footer keeps only the profile button.
  const mayDecide = answer.status === 'PENDING' && isOwnPost(post.userDetails, actor)
  // RequestScreen leaves out the bottom inset when it has a footer, so the bar adds it here. With
  // an inset of 34 the bottom padding is 46. It takes precedence over the general padding of 12 in
  // `styles.bar`, whose other sides stay at 12.
  const barStyle = {
    paddingBottom: bottom + 12,
    backgroundColor: surfaceColour(palette),
    borderColor: palette.base_300,
  }
  // While one decision is being sent, its button shows the loading state and the other is
  // disabled, so the opposite choice cannot be pressed in the meantime.
  return (
    <View style={[styles.bar, barStyle]}>
      <CommonButton
        variant="outline"
        label={t('createPost.specialPost.openRequesterProfile')}
        onPress={openProfile}
      />
      {mayDecide && (
        <SideBySide>
          <CommonButton
            variant="danger"
            label={t('createPost.specialPost.rejectRequest')}
            loading={reject.busy}
            disabled={accept.busy}
            onPress={reject.press}
          />
          <CommonButton
            label={t('createPost.specialPost.acceptRequest')}
            loading={accept.busy}
            disabled={reject.busy}
            onPress={accept.press}
            buttonStyle={styles.accept}
          />
        </SideBySide>
      )}
    </View>
  )
}

/**
 * `accept` replaces only the background of the standard button.
 */
const styles = StyleSheet.create({
  accept: { backgroundColor: GREEN },
  bar: { gap: 10, padding: 12, borderTopWidth: 1 },
})
