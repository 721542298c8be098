import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { spokenName } from '@/Presentation/Components/Texts/spokenName'
import { useResponsiveSize, useTextScale } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface SheetRowProps {
  icon?: IconName
  label: string
  hint?: string
  /** Another step or screen follows. Without it the press itself does what the row says. */
  leadsOn?: boolean
  /** What cannot be taken back. */
  isDangerous?: boolean
  /** It is no longer possible. */
  disabled?: boolean
  onPress(): void
}

const ROW = 52
const HEAD = 44
/** The bar to pull at, and some air at the end. */
const REST = 40

/**
 * Gives the share of the window that a sheet with so many rows needs, and the rest of it: at most so much
 * that it stays below a higher stop.
 */
export function useSheetHeight(most = 88) {
  const { RHeight } = useResponsiveSize()
  const { bottom } = useSafeAreaInsets()
  const scale = useTextScale()
  return (rows: number, rest = REST): `${number}%` => {
    const height = HEAD + rows * ROW + rest * scale + bottom
    return `${Math.min(most, Math.ceil((100 * height) / RHeight))}%`
  }
}

/** One choice in a sheet. */
export function SheetRow({
  icon,
  label,
  hint,
  leadsOn = false,
  isDangerous = false,
  disabled = false,
  onPress,
}: SheetRowProps) {
  const palette = useDravikTheme()
  const colour = isDangerous ? palette.errorText : palette.primaryContent
  return (
    <Pressable
      role="button"
      aria-label={spokenName(label, hint)}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        pressed && { backgroundColor: palette.base_300 },
        disabled && styles.disabled,
      ]}
    >
      {icon && <Icon name={icon} size={22} color={colour} style={styles.icon} />}
      <View style={styles.texts}>
        <CommonTypography textStyle={{ color: colour }}>{label}</CommonTypography>
        {hint && (
          <CommonTypography variant="small" color="secondaryContent">
            {hint}
          </CommonTypography>
        )}
      </View>
      {leadsOn && <Icon name="chevron-forward" size={18} color={palette.secondaryContent} />}
    </Pressable>
  )
}

interface SheetTitleProps {
  title: string
  /** Shows an arrow that leads there. */
  onBack?(): void
}

/** The head of a sheet, or of one of its steps. */
export function SheetTitle({ title, onBack }: SheetTitleProps) {
  const { t } = useTranslation()
  return (
    <View style={styles.head}>
      {onBack && (
        <Pressable
          role="button"
          aria-label={t('dialogs.back')}
          hitSlop={{ left: 20, right: 12 }}
          onPress={onBack}
          style={styles.back}
        >
          <Icon name="arrow-back" size={22} style={styles.icon} />
        </Pressable>
      )}
      <CommonTypography role="heading" fontFamily="Bold" style={styles.title}>
        {title}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  disabled: { opacity: 0.4 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    minHeight: ROW,
    paddingHorizontal: 20,
    paddingVertical: 6,
  },
  icon: { width: 24, textAlign: 'center' },
  texts: { flex: 1, gap: 2 },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    minHeight: HEAD,
    paddingHorizontal: 20,
  },
  back: { justifyContent: 'center', minHeight: HEAD },
  title: { flex: 1 },
})
