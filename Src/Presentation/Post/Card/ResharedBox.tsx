import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { FeelsPost } from '@/Presentation/Post/Body/FeelsPost'
import { FlickTheMomentPost } from '@/Presentation/Post/Body/FlickTheMomentPost'
import { DefaultPost } from '@/Presentation/Post/Body/PhotoLayouts'
import { PreviewBackgroundPost } from '@/Presentation/Post/Body/PreviewBackgroundPost'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem, SharedPostSummary } from '@/Services/Posts/reading/records'
import { AdultGate } from './AdultGate'
import { getBodyKind } from './postRules'

const NAME_MARKER = '\n'

/** The line above the caption that says whose post is shared. */
export function ReshareHeading({ original }: { original: SharedPostSummary }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const [before, after] = t('postCard.sharedPostOf', { name: NAME_MARKER }).split(NAME_MARKER)
  return (
    <View style={styles.heading}>
      <Icon name="repeat" size={16} color={palette.secondaryContent} />
      <CommonTypography
        variant="semiRegular"
        numberOfLines={1}
        color="secondaryContent"
        textStyle={styles.grow}
      >
        {before}
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {original.userDetails?.name || t('postCard.someone')}
        </CommonTypography>
        {after}
      </CommonTypography>
    </View>
  )
}

interface ResharedBoxProps {
  original: SharedPostSummary
  /** The id of the post that shares the original. */
  postId: FeedItem['id']
  onOpenVideo(): void
}

/** The original of a shared post, in a box. A press opens it. */
export function ResharedBox({ original, postId, onOpenVideo }: ResharedBoxProps) {
  const palette = useDravikTheme()
  const { OrientationRS } = useResponsiveSize()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [isAdultContentRevealed, setAdultContentRevealed] = useState(false)
  const { id, userDetails: author, is_18_plus } = original
  const isGated = is_18_plus && !isAdultContentRevealed
  const name = author?.name || t('postCard.unknownUser')
  return (
    <Pressable
      role="link"
      aria-label={joinTexts(t('postCard.postBy', { name }), !isGated && original.postDetails)}
      onPress={() => id && navigation.navigate('PostDetailsScreen', { postId: String(id) })}
      style={({ pressed }) => [
        styles.box,
        { borderColor: palette.dark ? palette.base_500 : '#E5E7EB' },
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.head}>
        <FeedAvatar
          image={author?.image}
          name={author?.name}
          size={OrientationRS(28)}
          backgroundColor={`${palette.primary}20`}
          textColor={palette.primary}
        />
        <CommonTypography
          variant="semiRegular"
          fontFamily="Bold"
          numberOfLines={1}
          textStyle={styles.name}
        >
          {name}
        </CommonTypography>
        {author?.is_verified && <VerifiedBadge size={OrientationRS(12)} />}
      </View>
      {isGated ? (
        <AdultGate frameStyle={styles.gate} onReveal={() => setAdultContentRevealed(true)} />
      ) : (
        <Content original={original} postId={postId} onOpenVideo={onOpenVideo} />
      )}
    </Pressable>
  )
}

function Content({ original, postId, onOpenVideo }: ResharedBoxProps) {
  const { postDetails: text, feelsData, flickData, images, primaryMediaMeta } = original
  const kind = getBodyKind(original)
  if (kind === 'colour') {
    return text ? (
      <View style={styles.colour}>
        <PreviewBackgroundPost caption={text} {...original.backgroundPostData} />
      </View>
    ) : null
  }
  return (
    <>
      {!!text && (
        <CommonTypography variant="semiRegular" numberOfLines={3} textStyle={styles.text}>
          {text}
        </CommonTypography>
      )}
      {kind === 'flick' && <FlickTheMomentPost data={flickData} />}
      {kind === 'video' && feelsData && (
        <FeelsPost data={feelsData} postId={postId} onOpenFullFeels={onOpenVideo} />
      )}
      {kind === 'photos' && (
        <DefaultPost
          images={images?.slice(0, 1) ?? []}
          primaryAspectRatio={primaryMediaMeta?.aspectRatio}
        />
      )}
    </>
  )
}

const styles = StyleSheet.create({
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingTop: 8,
    paddingHorizontal: 16,
  },
  grow: { flex: 1 },
  box: {
    marginTop: 10,
    marginHorizontal: 16,
    borderWidth: 1,
    borderRadius: 12,
    overflow: 'hidden',
  },
  pressed: { opacity: 0.8 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 12 },
  name: { flexShrink: 1 },
  gate: { minHeight: 160, marginTop: 0, paddingHorizontal: 12, paddingBottom: 12 },
  colour: { margin: 12, marginTop: 0, borderRadius: 8, overflow: 'hidden' },
  text: { paddingHorizontal: 12, paddingBottom: 12, lineHeight: 21, opacity: 0.8 },
})
