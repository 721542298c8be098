/*
 * Draws the author's block about accepted people in one of three states: nothing, a placeholder of
 * the same shape, or the names with a message button. The state depends on the list passed in, on
 * what useReservedSpace remembers for this post and on whether the answers are cached. The message
 * button needs a first person, so the placeholder has only the button that opens the list.
 */
import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useReservedSpace } from '@/Presentation/Loading/useReservedSpace'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { cachedDonorRequests } from '@/Services/Donations/donationAnswers'
import type { DonorRequest } from '@/Services/Donations/donorRequest'
import { donorName, openDonorConversation } from './donorConversation'
import { PanelButtons } from './RequestPanel'

/** Reserves the two lines that the names will need. */
const TWO_LINES = ' \n '

interface AcceptedDonorSummaryProps {
  postId: string
  acceptedDonors: DonorRequest[]
  /** For an offer, the texts speak of people who take something, not of donors. */
  isOffer?: boolean
  /**
   * Runs on the button that shows everybody, which is there even while the names load.
   */
  onList(): void
}

/**
 * For the author of a request: the people they have accepted, with buttons to message the first one
 * and to see all. Reserves its space while the names load, if there were any last time.
 */
export function AcceptedDonorSummary({
  postId,
  acceptedDonors,
  isOffer,
  onList,
}: AcceptedDonorSummaryProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { pageId } = useActor()
  const [first] = acceptedDonors
  // The key holds the post's id, so each post is remembered separately.
  const hadDonors = useReservedSpace(`donors.${postId}`, first !== undefined)
  // Space is held only until the answers are cached. From then on an empty list means that nobody
  // is accepted, and the block disappears instead of waiting for names.
  const isExpected = hadDonors && !cachedDonorRequests(postId)
  if (!first && !isExpected) return null
  // This is -1 for an empty list, but names is then undefined and the number isn't shown. One
  // person gives 0 and the text for a single name; three people give 2 and the text with the first
  // name and that count.
  const otherCount = acceptedDonors.length - 1
  const names = first && { donorName: donorName(first), count: formatDigits(otherCount, language) }
  return (
    <View style={[styles.summary, { borderColor: `${palette.primary}40` }]}>
      <View style={styles.row}>
        <Icon name="checkmark-circle" size={28} color={palette.primary} />
        <View style={styles.texts}>
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {t(
              isOffer
                ? 'createPost.specialPost.takerSummaryTitle'
                : 'createPost.specialPost.acceptedDonorSummaryTitle',
            )}
          </CommonTypography>
          <CommonTypography variant="semiRegular" color="secondaryContent">
            {names
              ? t(
                  otherCount
                    ? 'createPost.specialPost.acceptedDonorSummaryMany'
                    : 'createPost.specialPost.acceptedDonorSummarySingle',
                  names,
                )
              : TWO_LINES}
          </CommonTypography>
        </View>
      </View>
      <PanelButtons
        buttons={[
          ...(first
            ? [
                {
                  label: t(
                    isOffer
                      ? 'createPost.specialPost.message'
                      : 'createPost.specialPost.messageAcceptedDonor',
                  ),
                  isMain: true,
                  onPress: () => openDonorConversation(first, pageId),
                },
              ]
            : []),
          {
            label: t(
              isOffer
                ? 'createPost.specialPost.viewTakers'
                : 'createPost.specialPost.viewAcceptedDonors',
            ),
            onPress: onList,
          },
        ]}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  summary: { gap: 12, paddingTop: 12, borderTopWidth: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
})
