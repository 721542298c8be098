import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useResponsiveSize, useTextScale } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface SheetRowProps {
  icon?: IconName
  label: string
  hint?: string
  /** Shows an arrow: a press opens another step or screen instead of acting at once. */
  hasArrow?: boolean
  /** A destructive action: shown in red. */
  isDangerous?: boolean
  /** The action is not possible: shown dimmed. */
  disabled?: boolean
  onPress(): void
}

const ROW_HEIGHT = 52
const TITLE_HEIGHT = 44
/** Height of the drag handle and of the space at the end. */
const OTHER_HEIGHT = 40

/**
 * Returns a function that calculates the height of a sheet, in percent of the window: with a title,
 * `rows` rows and `otherHeight` points of other content. If the sheet can also snap to a larger
 * height, `maxPercent` has to be below that.
 */
export function useSheetHeight(maxPercent = 88) {
  const { RHeight } = useResponsiveSize()
  const { bottom } = useSafeAreaInsets()
  const scale = useTextScale()
  return (rows: number, otherHeight = OTHER_HEIGHT): `${number}%` => {
    const height = TITLE_HEIGHT + rows * ROW_HEIGHT + otherHeight * scale + bottom
    return `${Math.min(maxPercent, Math.ceil((100 * height) / RHeight))}%`
  }
}

/** An action in a sheet. */
export function SheetRow({
  icon,
  label,
  hint,
  hasArrow = false,
  isDangerous = false,
  disabled = false,
  onPress,
}: SheetRowProps) {
  const palette = useDravikTheme()
  const colour = isDangerous ? palette.errorText : palette.primaryContent
  return (
    <Pressable
      role="button"
      aria-label={joinTexts(label, hint)}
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
      {hasArrow && <Icon name="chevron-forward" size={18} color={palette.secondaryContent} />}
    </Pressable>
  )
}

interface SheetTitleProps {
  title: string
  /** Adds a back arrow. */
  onBack?(): void
}

/** The title of a sheet, or of one of its steps. */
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
    minHeight: ROW_HEIGHT,
    paddingHorizontal: 20,
    paddingVertical: 6,
  },
  icon: { width: 24, textAlign: 'center' },
  texts: { flex: 1, gap: 2 },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    minHeight: TITLE_HEIGHT,
    paddingHorizontal: 20,
  },
  back: { justifyContent: 'center', minHeight: TITLE_HEIGHT },
  title: { flex: 1 },
})
