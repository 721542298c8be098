import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { spokenName } from '@/Presentation/Components/Texts/spokenName'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface PersonRowProps {
  name: string
  /** As the server gives it. */
  image?: string | null
  isVerified?: boolean
  /** A quiet line under the name: the user name, mutual friends, the last message. */
  line?: string
  secondLine?: string
  /** Something waits here for the person, such as an unread message. */
  isNew?: boolean
  /** Quiet words or marks at the end; a press on them is one on the row. */
  aside?: ReactNode
  /** What is written in `aside`. */
  asideText?: string
  /** Buttons at the end of the row. */
  end?: ReactNode
  /** A mark on the picture, such as the dot of those who are online. */
  mark?: ReactNode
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
  mark,
  onPress,
}: PersonRowProps) {
  const palette = useDravikTheme()
  return (
    <View style={styles.row}>
      <Pressable
        role={onPress ? 'button' : undefined}
        accessibilityLabel={spokenName(name, line, secondLine, asideText)}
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
          {mark}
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
            (text, at) =>
              text && (
                <CommonTypography
                  key={at}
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
