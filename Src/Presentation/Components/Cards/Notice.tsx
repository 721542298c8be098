import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '../Texts/CommonTypography'
import { type Tone, useToneColour } from './Badge'

interface NoticeProps {
  tone: Tone
  icon?: IconName
  title?: string
  children?: string
  /** At the end, such as a button that closes it. */
  end?: ReactNode
}

/** A coloured box with something that the user should know before going on. */
export function Notice({ tone, icon, title, children, end }: NoticeProps) {
  const colour = useToneColour(tone)
  return (
    <View style={[styles.notice, { backgroundColor: `${colour}1F` }]}>
      {icon && <Icon name={icon} size={20} color={colour} />}
      <View style={styles.texts}>
        {title && (
          <CommonTypography fontFamily="Bold" textStyle={{ color: colour }}>
            {title}
          </CommonTypography>
        )}
        {children && (
          <CommonTypography variant="semiRegular" textStyle={[styles.text, { color: colour }]}>
            {children}
          </CommonTypography>
        )}
      </View>
      {end}
    </View>
  )
}

const styles = StyleSheet.create({
  notice: { flexDirection: 'row', gap: 10, padding: 12, borderRadius: 12 },
  texts: { flex: 1, gap: 2 },
  text: { lineHeight: 20 },
})
