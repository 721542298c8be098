import { StyleSheet, View } from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { CommonTypography } from '../Texts/CommonTypography'

export type Tone = 'brand' | 'quiet' | 'good' | 'warning' | 'bad'

interface BadgeProps {
  text: string
  icon?: IconName
  tone?: Tone
  /** Replaces the tone's colour. */
  colour?: string
}

/** Dark enough for text on a pale tint of the same colour. */
const DARK_TONES = { brand: '#B81B55', good: '#1B7A43', warning: '#8A5A00', bad: '#C62828' }
const LIGHT_TONES = { brand: '#FF75A5', good: '#5FD492', warning: '#F0C75E', bad: '#FF8A80' }

/** A colour for text and icons, readable on normal backgrounds and on a tint of the same colour. */
export function useToneColour(tone: Tone): string {
  const palette = useDravikTheme()
  const colours = {
    ...(palette.dark ? LIGHT_TONES : DARK_TONES),
    quiet: palette.secondaryContent,
  }
  return colours[tone]
}

/** A state or a count, in a pill. */
export function Badge({ text, icon, tone = 'brand', ...custom }: BadgeProps) {
  const toneColour = useToneColour(tone)
  const colour = custom.colour ?? toneColour
  return (
    <View style={[styles.badge, { backgroundColor: `${colour}1F` }]}>
      {icon && <Icon name={icon} size={14} color={colour} />}
      <CommonTypography variant="small" fontFamily="Bold" textStyle={{ color: colour }}>
        {text}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 12,
  },
})
