import { Pressable, StyleSheet, View } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { CommonTypography } from '../CommonTypography'
import { Icon, type IconName } from '../Icon'

interface WideButtonProps {
  label: string
  icon?: IconName
  colour: string
  textColour: string
  onPress(): void
}

function WideButton({ label, icon, colour, textColour, onPress }: WideButtonProps) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: colour },
        pressed && styles.pressed,
      ]}
    >
      {icon && <Icon name={icon} size={18} color={textColour} />}
      <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={{ color: textColour }}>
        {label}
      </CommonTypography>
    </Pressable>
  )
}

/** What an advertiser asks people to do. It goes quiet once it is done. */
export function CallToActionButton({
  label,
  isDone,
  onPress,
}: {
  label: string
  isDone: boolean
  onPress(): void
}) {
  const palette = useDravikTheme()
  return (
    <View style={[styles.row, styles.call]}>
      <WideButton
        label={label}
        colour={isDone ? palette.base_300 : palette.primary}
        textColour={isDone ? palette.primaryContent : palette.on_primary}
        onPress={onPress}
      />
    </View>
  )
}

/** For the viewer's own posts. */
export function OwnerButtons({
  onAnalytics,
  onPromote,
}: Record<'onAnalytics' | 'onPromote', () => void>) {
  const palette = useDravikTheme()
  const { t } = useTranslation('homeScreen')
  return (
    <View style={[styles.row, styles.owner]}>
      <WideButton
        label={t('postCard.analytics')}
        icon="bar-chart"
        colour={palette.dark ? palette.base_400 : '#111111'}
        textColour="#FFFFFF"
        onPress={onAnalytics}
      />
      <WideButton
        label={t('postCard.promote')}
        icon="rocket"
        colour={palette.primary}
        textColour={palette.on_primary}
        onPress={onPromote}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8, paddingHorizontal: 16 },
  call: { paddingTop: 12 },
  owner: { paddingTop: 4, paddingBottom: 12 },
  button: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 44,
    borderRadius: 12,
  },
  pressed: { opacity: 0.8 },
})
