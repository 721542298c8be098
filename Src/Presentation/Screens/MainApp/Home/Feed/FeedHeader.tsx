import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { type PackagedPicture, Picture } from '@/Platform/photos/Picture'
import { IC_MESSAGE, IC_NOTIFICATION, IC_SERACH, IC_TEXT_LOGO } from '@/Presentation/Assets/images'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

export function FeedHeader() {
  const palette = useDravikTheme()
  const { top } = useSafeAreaInsets()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  return (
    <View style={[styles.bar, { paddingTop: top + 6, backgroundColor: surfaceColour(palette) }]}>
      <Picture source={IC_TEXT_LOGO} fit="contain" alt="Tarnivel" style={styles.logo} />
      <BarButton
        icon={IC_SERACH}
        label={t('feed.search')}
        onPress={() => navigation.navigate('FeedSearchScreen')}
      />
      <BarButton
        icon={IC_MESSAGE}
        label={t('feed.messages')}
        onPress={() => navigation.navigate('MessageStack', { screen: 'MessageScreen' })}
      />
      <BarButton
        icon={IC_NOTIFICATION}
        label={t('feed.notifications')}
        onPress={() => navigation.navigate('NotificationScreen')}
      />
    </View>
  )
}

interface BarButtonProps {
  icon: PackagedPicture
  label: string
  onPress(): void
}

function BarButton({ icon, label, onPress }: BarButtonProps) {
  const palette = useDravikTheme()
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <Picture source={icon} fit="contain" tint={palette.primaryContent} style={styles.icon} />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', paddingLeft: 16, paddingRight: 6 },
  logo: { width: 112, height: 30, marginRight: 'auto' },
  button: { alignItems: 'center', justifyContent: 'center', width: 44, height: 44 },
  icon: { width: 23, height: 23 },
  pressed: { opacity: 0.5 },
})
