/*
 * Lists the answers to one post under a summary, and opens the details of an answer when its row
 * is pressed. Two sources meet here: usePagedList handles loading and its state, while the rows
 * shown come from useDonationAnswers. The post is loaded separately and only affects the header
 * and the wording, so the list does not wait for it. Pressing a row passes just the post id and
 * the answer id on, and the details screen looks the answer up again.
 */
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useNow } from '@/Presentation/Hooks/useNow'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { getEmptyReason } from '@/Presentation/Loading/pagedRows'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { donorName } from '@/Presentation/Post/Requests/donorConversation'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  cachedDonorRequests,
  loadOwnerDonorRequests,
  useDonationAnswers,
} from '@/Services/Donations/donationAnswers'
import type { DonorRequest } from '@/Services/Donations/donorRequest'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { DonationStatusBadge } from './DonationStatusBadge'
import { useRequestPost } from './RequestScreen'
import { DirectionsTile, InfoTile, SideBySide, SummaryCard } from './requestParts'
import { formatRequestRelativeTime, offerTitle } from './requestTexts'

/**
 * Kept outside the component, so the same function is used on every render. List keys are strings,
 * hence the conversion.
 */
const keyOf = ({ id }: DonorRequest) => String(id)

/** The answers to the viewer's own request or offer. */
export function RequestDonorListScreen() {
  const { postId } = useRouteParams<'RequestDonorListScreen'>()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const navigation = useAppNavigation()
  // Only the value is taken, so a failed load of the post does not replace the list. While there
  // is no post, the header is left out and the texts are those for a blood request.
  const { value: post } = useRequestPost(postId)
  const list = usePagedList<DonorRequest>(postId, {
    keyOf,
    // All answers arrive in a single load, so there is never a further page to ask for.
    load: async () => ({ rows: await loadOwnerDonorRequests(postId, true), hasMore: false }),
    // Gives null instead of undefined when nothing is cached for this post.
    getCached: () => cachedDonorRequests(postId) ?? null,
  })
  // From the store, not from `list`: answers change while the screen is open.
  const rows = useDonationAnswers(postId)
  // Coming back from an answer's details refetches the list, so answers that arrived meanwhile can
  // appear.
  useRefetchOnFocus(list.refetch)
  // An empty list is a real zero only if the list gives 'none' as the reason. Three rows show 3,
  // and no rows with 'none' show 0. No rows for another reason, such as a failed load, leave the
  // count undefined, and the summary shows a dash instead of a misleading 0.
  const isCountKnown = rows.length > 0 || getEmptyReason(list) === 'none'
  const isOffer = Boolean(post?.product_request)
  const title = t(
    isOffer
      ? 'createPost.specialPost.requestResponsesTitle'
      : 'createPost.specialPost.donorRequestsTitle',
  )
  // Spreading `list` first keeps its loading state and actions, and `rows` then replaces its own
  // rows. The order matters: the other way round, the loaded rows would win over the stored ones.
  return (
    <ScreenFrame name="RequestDonorListScreen" background="cards" title={title}>
      <PagedList
        list={{ ...list, rows }}
        texts={{
          none: t(
            isOffer
              ? 'createPost.specialPost.noRequestResponsesYet'
              : 'createPost.specialPost.noDonorRequestsYet',
          ),
          icon: 'people-outline',
          failed: t('createPost.specialPost.answersNotLoaded'),
        }}
        header={
          post && (
            <Summary
              post={post}
              title={title}
              answerCount={isCountKnown ? rows.length : undefined}
            />
          )
        }
        renderItem={(answer) => (
          <AnswerRow
            answer={answer}
            onPress={() =>
              navigation.navigate('RequestDonorDetailsScreen', {
                postId,
                donation: answer.id,
              })
            }
          />
        )}
        bottomSpace={bottom + 16}
      />
    </ScreenFrame>
  )
}

/**
 * Header of the list, worded by whether the post has an offer. The directions tile takes the blood
 * request, then the offer, then an empty object, so `place` is an object in each case.
 */
function Summary({
  post,
  title,
  answerCount,
}: {
  post: FeedItem
  title: string
  /**
   * Undefined means not known yet and is shown as a dash. The fallback uses `??`, so a count of 0
   * is still shown as 0.
   */
  answerCount?: number
}) {
  const { t, language } = useTranslation()
  const { blood_request: blood, product_request: offer } = post
  return (
    <View style={styles.summary}>
      <SummaryCard
        title={title}
        text={
          offer
            ? t('createPost.specialPost.requestResponsesSubtitle', { item: offerTitle(post, t) })
            : t('createPost.specialPost.donorRequestsSubtitle', {
                bloodGroup: blood?.blood_group || '--',
              })
        }
      >
        <SideBySide>
          <InfoTile
            isBoxed
            label={t('createPost.specialPost.totalResponses')}
            value={formatDigits(answerCount ?? '—', language)}
          />
          <DirectionsTile place={blood ?? offer ?? {}} />
        </SideBySide>
      </SummaryCard>
    </View>
  )
}

/**
 * The whole card is the press target, so the line inviting a tap is plain text without a handler.
 * The message is shown below the row only if the answer has one.
 */
function AnswerRow({ answer, onPress }: { answer: DonorRequest; onPress(): void }) {
  const { t, language } = useTranslation()
  const { donor, status, createdAt, otherBrief: message } = answer
  const name = donorName(answer)
  // The current time comes from a hook, so the text is worked out again when that hook supplies a
  // new time.
  const timeAgo = formatRequestRelativeTime(createdAt, t, language, useNow())
  return (
    <Card onPress={onPress} style={styles.card}>
      <View style={styles.row}>
        <FeedAvatar image={donor.image} name={name} size={48} />
        <View style={styles.texts}>
          <CommonTypography fontFamily="Medium" numberOfLines={2}>
            {name}
          </CommonTypography>
          <View style={styles.state}>
            <SecondaryText>{timeAgo}</SecondaryText>
            <DonationStatusBadge status={status} />
          </View>
          <CommonTypography variant="small" fontFamily="Medium" color="primaryText">
            {t('createPost.specialPost.tapToViewDetails')}
          </CommonTypography>
        </View>
      </View>
      {message && <SecondaryText>{message}</SecondaryText>}
    </Card>
  )
}

/**
 * In `state`, wrapping lets the badge move to the next line when it does not fit beside the time,
 * for example with large fonts. `texts` takes the width left beside the avatar.
 */
const styles = StyleSheet.create({
  summary: { padding: 16 },
  card: { marginHorizontal: 16, marginBottom: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  state: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 4,
  },
})
