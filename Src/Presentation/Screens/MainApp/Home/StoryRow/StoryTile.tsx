import type { ReactNode } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { GradientView } from '@/Platform/look/GradientView'
import { Picture } from '@/Platform/photos/Picture'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { textColourOn } from '@/Services/Stories/storyColours'
import { cardSize } from './cardSize'

interface StoryTileProps {
  name: string
  /** What a screen reader says. */
  label: string
  /** The author's picture. Without one, a round tile shows `storyMedia`. */
  image?: string
  /** The story's picture. Tall tiles without one show the story's text or the author's picture. */
  storyMedia?: string
  /** The text of a text story, and its background colour. */
  text?: string
  colour?: string
  isVerified?: boolean
  isSeen?: boolean
  /** Set for the tile that adds a story; "busy" while one is uploading. */
  addButton?: 'free' | 'busy'
  onPress(): void
}

const NEW_COLOURS = ['#85449E', '#BA4C67', '#F1C85B'] as const
const SEEN_COLOURS = ['#A0A0A0', '#C0C0C0', '#A0A0A0'] as const

interface AuthorPictureProps {
  image?: string
  size: number
  isSeen?: boolean
}

function AuthorPicture({ image, size, isSeen }: AuthorPictureProps) {
  const palette = useDravikTheme()
  const circle = { width: size, height: size, borderRadius: size / 2 }
  if (image) return <Picture source={image} recycleKey={image} style={circle} />
  return (
    <View style={[styles.centred, circle, { backgroundColor: `${palette.primary}25` }]}>
      <Icon name="person" size={size / 2} color={isSeen ? '#999999' : palette.primary} />
    </View>
  )
}

interface RingProps extends AuthorPictureProps {
  ringWidth: number
  children?: ReactNode
}

/** The author's picture in a ring, which is colourful for new stories and grey for seen ones. */
function Ring({ image, size, isSeen = false, ringWidth, children }: RingProps) {
  const palette = useDravikTheme()
  const innerSize = size - ringWidth * 2
  return (
    <GradientView
      colors={isSeen ? SEEN_COLOURS : NEW_COLOURS}
      style={[styles.centred, { width: size, height: size, borderRadius: size / 2 }]}
    >
      <View
        style={[
          styles.disc,
          { width: innerSize, height: innerSize, borderRadius: innerSize / 2 },
          { backgroundColor: palette.base_100 },
        ]}
      >
        <AuthorPicture image={image} size={innerSize - 4} isSeen={isSeen} />
        {children}
      </View>
    </GradientView>
  )
}

export function SingleStory(props: StoryTileProps) {
  const { name, label, image, storyMedia, isVerified, isSeen, addButton, onPress } = props
  const palette = useDravikTheme()
  const { OrientationRS: rs } = useResponsiveSize()
  return (
    <Pressable
      role="button"
      accessibilityLabel={label}
      disabled={addButton === 'busy'}
      onPress={onPress}
      style={({ pressed }) => [{ width: rs(74), gap: rs(8) }, pressed && styles.pressed]}
    >
      <Ring
        image={addButton ? (storyMedia ?? image) : image || storyMedia}
        size={rs(74)}
        ringWidth={3}
        isSeen={isSeen}
      >
        {addButton && (
          <View style={[styles.band, { height: rs(30) }]}>
            {addButton === 'busy' ? (
              <ActivityIndicator size={16} color="white" />
            ) : (
              <Icon name="add-circle" size={rs(22)} color="white" />
            )}
          </View>
        )}
      </Ring>
      <View style={styles.name}>
        <CommonTypography
          variant="small"
          numberOfLines={1}
          textStyle={[styles.shrinks, { color: palette.primaryContent }]}
        >
          {name}
        </CommonTypography>
        {isVerified && <VerifiedBadge size={14} />}
      </View>
    </Pressable>
  )
}

export function PortraitStory(props: StoryTileProps) {
  const { name, label, image, storyMedia, text, colour, isVerified, isSeen, addButton, onPress } =
    props
  const palette = useDravikTheme()
  const { width, height, ringSize } = cardSize(useResponsiveSize())
  const picture = storyMedia ?? (colour ? undefined : image)
  const background = addButton ? '#1C1C2E' : (colour ?? `${palette.primary}25`)
  return (
    <Pressable
      role="button"
      accessibilityLabel={joinTexts(label, colour && text)}
      disabled={addButton === 'busy'}
      onPress={onPress}
      style={({ pressed }) => [{ width, paddingTop: ringSize / 2 }, pressed && styles.pressed]}
    >
      <View style={[styles.card, { height, backgroundColor: background }]}>
        {picture ? (
          <Picture source={picture} recycleKey={picture} style={StyleSheet.absoluteFill} />
        ) : (
          !colour && <Icon name="person" size={width / 2.6} color={palette.primary} />
        )}
        {colour && (
          <CommonTypography
            variant="extraSmall"
            fontFamily="Bold"
            numberOfLines={5}
            textStyle={[styles.text, { color: textColourOn(colour) }]}
          >
            {text}
          </CommonTypography>
        )}
        {addButton && <View style={styles.veil} />}
        <GradientView colors={SHADE} style={styles.shade} />
        <View style={styles.caption}>
          <CommonTypography
            variant="extraSmall"
            fontFamily="Bold"
            numberOfLines={addButton ? 2 : 1}
            textStyle={styles.captionText}
          >
            {name}
          </CommonTypography>
          {isVerified && <VerifiedBadge size={12} />}
        </View>
      </View>
      <View style={[styles.top, { height: ringSize }]}>
        {addButton ? (
          <View
            style={[
              styles.centred,
              { width: ringSize, height: ringSize, borderRadius: ringSize / 2 },
              { borderWidth: 3, borderColor: palette.base_100, backgroundColor: palette.primary },
            ]}
          >
            {addButton === 'busy' ? (
              <ActivityIndicator size={18} color="white" />
            ) : (
              <Icon name="add" size={24} color="white" />
            )}
          </View>
        ) : (
          <Ring image={image} size={ringSize} ringWidth={2} isSeen={isSeen} />
        )}
      </View>
    </Pressable>
  )
}

const SHADE = ['rgba(0, 0, 0, 0)', 'rgba(0, 0, 0, 0.8)'] as const

const styles = StyleSheet.create({
  centred: { alignItems: 'center', justifyContent: 'center' },
  disc: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  band: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.45)',
  },
  name: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  shrinks: { flexShrink: 1, textAlign: 'center' },
  card: { alignItems: 'center', justifyContent: 'center', borderRadius: 14, overflow: 'hidden' },
  text: { paddingHorizontal: 8, lineHeight: 14, textAlign: 'center' },
  veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.42)' },
  shade: { position: 'absolute', bottom: 0, left: 0, right: 0, height: '45%' },
  caption: {
    position: 'absolute',
    bottom: 8,
    left: 6,
    right: 6,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
  captionText: { flexShrink: 1, color: 'white', fontSize: 11, textAlign: 'center' },
  top: { position: 'absolute', top: 0, left: 0, right: 0, alignItems: 'center' },
  pressed: { opacity: 0.7 },
})
