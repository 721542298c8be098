import { useRoute } from '@react-navigation/native'
import { SafeAreaView } from 'react-native-safe-area-context'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'

export function MyCartScreen() {
  useHideTabBarOnFocus()
  return (
    <SafeAreaView>
      <CommonTypography>{useRoute().name}</CommonTypography>
    </SafeAreaView>
  )
}
