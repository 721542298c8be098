import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface PersonRowProps {
  name: string
  /** URL or path from the server. */
  image?: string | null
  isVerified?: boolean
  /** Text under the name, such as the user name, mutual friends or the last message. */
  line?: string
  secondLine?: string
  /** Highlights the row, such as for an unread message. */
  isNew?: boolean
  /** Text or icons at the end that belong to the row: pressing them presses the row. */
  aside?: ReactNode
  /** The text in `aside`, for screen readers. */
  asideText?: string
  /** Buttons at the end of the row. */
  end?: ReactNode
  /** Shown on the picture, such as the dot for "online". */
  pictureBadge?: ReactNode
  onPress?(): void
}

/** One person or page in a list. */
export function PersonRow({
  name,
  image,
  isVerified,
  line,
  secondLine,
  isNew,
  aside,
  asideText,
  end,
  pictureBadge,
  onPress,
}: PersonRowProps) {
  const palette = useDravikTheme()
  return (
    <View style={styles.row}>
      <Pressable
        role={onPress ? 'button' : undefined}
        accessibilityLabel={joinTexts(name, line, secondLine, asideText)}
        disabled={!onPress}
        onPress={onPress}
        style={({ pressed }) => [styles.person, pressed && styles.pressed]}
      >
        <View>
          <FeedAvatar
            image={resolveImageUrl(image)}
            name={name}
            size={48}
            backgroundColor={`${palette.primary}26`}
            textColor={palette.primary}
          />
          {pictureBadge}
        </View>
        <View style={styles.texts}>
          <View style={styles.name}>
            <CommonTypography
              fontFamily={isNew ? 'Bold' : 'Medium'}
              numberOfLines={1}
              textStyle={styles.shrinks}
            >
              {name}
            </CommonTypography>
            {isVerified && <VerifiedBadge />}
          </View>
          {[line, secondLine].map(
            (text, i) =>
              text && (
                <CommonTypography
                  key={i}
                  variant="semiRegular"
                  fontFamily={isNew ? 'Bold' : 'Regular'}
                  color={isNew ? 'primaryContent' : 'secondaryContent'}
                  numberOfLines={1}
                >
                  {text}
                </CommonTypography>
              ),
          )}
        </View>
        {aside}
      </Pressable>
      {end}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingRight: 16 },
  person: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 68,
    paddingLeft: 16,
    paddingVertical: 10,
  },
  texts: { flex: 1, gap: 2 },
  name: { flexDirection: 'row', alignItems: 'center' },
  shrinks: { flexShrink: 1 },
  pressed: { opacity: 0.6 },
})
