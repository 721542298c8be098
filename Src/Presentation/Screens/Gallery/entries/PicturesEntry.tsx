import { StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import * as pictures from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'

/** All pictures of `Assets/images`: large, small, and tinted like single-colour icons. */
export function PicturesEntry() {
  const palette = useDravikTheme()
  return (
    <View style={styles.pictures}>
      {Object.entries(pictures).map(([name, source]) => (
        <View key={name} style={styles.picture}>
          <Picture source={source} fit="contain" style={styles.large} />
          <Picture source={source} fit="contain" style={styles.small} />
          <Picture
            source={source}
            fit="contain"
            tint={palette.primaryContent}
            style={styles.small}
          />
          <CommonTypography variant="extraSmall" style={styles.name}>
            {name}
          </CommonTypography>
        </View>
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  picture: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4, width: 110 },
  large: { width: 48, height: 48 },
  small: { width: 24, height: 24 },
  name: { width: '100%' },
})
