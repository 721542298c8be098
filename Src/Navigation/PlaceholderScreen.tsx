import { useRoute } from '@react-navigation/native'
import { StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { CommonButton } from '@/Presentation/Components/CommonButton'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useAppTheme } from '@/Presentation/Theme/theme'

/** Stands at every route whose screen is still to be built, and says which one it is. */
export function PlaceholderScreen() {
  const { colors } = useAppTheme()
  const navigation = useAppNavigation()
  const { name } = useRoute()
  return (
    <View style={[styles.screen, { backgroundColor: colors.base_100 }]}>
      <CommonTypography variant="subHeading3" fontFamily="Bold">
        {name}
      </CommonTypography>
      <CommonTypography variant="semiRegular" textStyle={{ color: colors.secondaryContent }}>
        This part of Tarnivel is on its way.
      </CommonTypography>
      {name === 'ProfileScreen' && (
        <CommonButton
          label="Where you're logged in"
          buttonStyle={styles.button}
          onPress={() => navigation.navigate('DeviceSecurityScreen')}
        />
      )}
      {navigation.canGoBack() && (
        <CommonButton
          label="Go back"
          variant="outline"
          buttonStyle={styles.button}
          labelStyle={{ color: colors.primary }}
          onPress={() => navigation.goBack()}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 },
  button: { paddingHorizontal: 32 },
})
