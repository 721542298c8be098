/*
 * Lets the viewer confirm a request for an offered item, with separate wording for food and for
 * other things. RequestScreen loads the post, and Form is mounted only if that post has an offer.
 * Form owns the confirmation state: Checkbox flips it, and RespondForm stays disabled until it is
 * on. The post id and the success texts go to RespondForm, which wraps the card.
 */
import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useRouteParams } from '@/Core/Navigation/routes'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { isFoodOffer } from '@/Presentation/Post/Requests/requestRules'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { RequestScreen } from './RequestScreen'
import { RespondForm } from './RespondForm'
import { offerTitle } from './requestTexts'

/** Lets somebody ask for food or things that another person offers. */
export function ProductRequestRespondScreen() {
  const { postId } = useRouteParams<'ProductRequestRespondScreen'>()
  const { t } = useTranslation()
  // Also called without a post while none is loaded, and then gives the item title. For a food
  // offer the title therefore changes to the collecting one when the post arrives. Form gets the
  // same text for its card.
  const titleOf = (post?: FeedItem) =>
    t(
      post && isFoodOffer(post)
        ? 'createPost.specialPost.collectFoodTitle'
        : 'createPost.specialPost.requestItemTitle',
    )
  return (
    <RequestScreen name="ProductRequestRespondScreen" postId={postId} titleOf={titleOf}>
      {(post) => post.product_request && <Form post={post} postId={postId} title={titleOf(post)} />}
    </RequestScreen>
  )
}

function Form({ post, postId, title }: { post: FeedItem; postId: string; title: string }) {
  const { t } = useTranslation()
  // Starts unticked whenever the form mounts, so a confirmation does not carry over from an
  // earlier visit. Unticking the box disables the form again.
  const [isConfirmed, setConfirmed] = useState(false)
  // Selects the wording of both the button and the checkbox, so the two stay in step.
  const isFood = isFoodOffer(post)
  return (
    <RespondForm
      postId={postId}
      label={t(
        isFood
          ? 'createPost.specialPost.confirmCollection'
          : 'createPost.specialPost.confirmRequest',
      )}
      disabled={!isConfirmed}
      success={{
        title: t('createPost.specialPost.requestSentSuccessTitle'),
        message: t('createPost.specialPost.requestSentSuccessMessage'),
      }}
    >
      <Card title={title}>
        <CommonTypography fontFamily="Medium">{offerTitle(post, t)}</CommonTypography>
        <View style={styles.texts}>
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {t('createPost.specialPost.confirmationTitle')}
          </CommonTypography>
          <SecondaryText>{t('createPost.specialPost.requestConfirmationBody')}</SecondaryText>
        </View>
        <Checkbox
          label={t(
            isFood
              ? 'createPost.specialPost.confirmCollectItem'
              : 'createPost.specialPost.confirmRequestItem',
          )}
          isOn={isConfirmed}
          onPress={() => setConfirmed((isOn) => !isOn)}
        />
      </Card>
    </RespondForm>
  )
}

/**
 * Keeps no state of its own: the caller passes `isOn` and changes it in `onPress`. The label lies
 * inside the Pressable, so tapping the text toggles the box too. The role and `aria-checked` tell
 * screen readers what it is and whether it is ticked.
 */
function Checkbox({ label, isOn, onPress }: { label: string; isOn: boolean; onPress(): void }) {
  const palette = useDravikTheme()
  // Only colours differ between the two states. The border width stays in the shared style, so the
  // box keeps its size when toggled.
  const boxColours = isOn
    ? { backgroundColor: palette.primary, borderColor: palette.primary }
    : { borderColor: palette.text3 }
  return (
    <Pressable role="checkbox" aria-checked={isOn} onPress={onPress} style={styles.row}>
      <View style={[styles.box, boxColours]}>
        {isOn && <Icon name="checkmark" size={16} color={palette.on_primary} />}
      </View>
      <CommonTypography variant="semiRegular" style={styles.grow}>
        {label}
      </CommonTypography>
    </Pressable>
  )
}

/**
 * The row is at least 44 high, which gives a larger tap area than the 24 by 24 box alone.
 */
const styles = StyleSheet.create({
  texts: { gap: 4 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 44 },
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 24,
    height: 24,
    borderWidth: 2,
    borderRadius: 6,
  },
  grow: { flex: 1 },
})
