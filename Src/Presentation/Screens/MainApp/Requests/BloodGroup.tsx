/*
 * Draws a blood group as text centred in a filled circle, showing '--' when the group is missing
 * or an empty string.
 */
import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'

export function BloodGroup({ group }: { group?: string }) {
  const palette = useDravikTheme()
  return (
    <View style={[styles.badge, { backgroundColor: palette.primary }]}>
      <CommonTypography fontFamily="Bold" color="on_primary" allowFontScaling={false}>
        {group || '--'}
      </CommonTypography>
    </View>
  )
}

/**
 * The radius of 26 is half of 52, which turns the square into a circle.
 */
const styles = StyleSheet.create({
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 52,
    height: 52,
    borderRadius: 26,
  },
})
