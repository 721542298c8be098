import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'

export function PalettesEntry() {
  const colours = Object.entries(useDravikTheme()).filter(([, value]) => typeof value === 'string')
  return (
    <View style={styles.colours}>
      {colours.map(([name, value]) => (
        <View key={name} style={styles.colour}>
          <View style={[styles.sample, { backgroundColor: String(value) }]} />
          <CommonTypography variant="extraSmall">{name}</CommonTypography>
        </View>
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  colours: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  colour: { width: 80 },
  sample: { height: 36, borderRadius: 8, borderWidth: 1, borderColor: '#88888840' },
})
