import type { ReactNode } from 'react'
import { Pressable, ScrollView, StyleSheet, View, type ViewStyle } from 'react-native'
import Animated, { type AnimatedStyle } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { StatusBar } from '@/Platform/look/StatusBar'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { pinColours } from './pinColours'

interface PinAction {
  label: string
  onPress(): void
  disabled?: boolean
}

interface AppLockPinScreenProps {
  title: string
  subtitle: string
  /** The entered digits; the caller holds the state. */
  value: string
  maxLength?: number
  iconName?: IconName
  errorText?: string
  busy?: boolean
  /** Disables the keypad, such as during a lockout. */
  isLocked?: boolean
  main: PinAction
  /** Less prominent buttons below the main one. */
  others?: PinAction[]
  /** Without it the screen cannot be closed, not even with the back button. */
  onClose?(): void
  onChangeValue(value: string): void
  /** Animates the dots, such as to shake them after a wrong PIN. */
  dotsStyle?: AnimatedStyle<ViewStyle>
  testID?: string
}

const KEYS = ['1', '2', '3', '4', '5', '6', '7', '8', '9', '', '0', 'back']

/** A full-screen keypad, dark in both themes. It holds no state. */
export function AppLockPinScreen(props: AppLockPinScreenProps) {
  const {
    title,
    subtitle,
    value,
    maxLength = 6,
    iconName = 'lock-closed',
    errorText,
    busy = false,
    isLocked = false,
  } = props
  const { main, others = [], onClose, onChangeValue, dotsStyle, testID } = props
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { top, bottom } = useSafeAreaInsets()
  const colours = pinColours(palette)
  const isDisabled = busy || isLocked
  const press = (key: string) => {
    if (key === 'back') onChangeValue(value.slice(0, -1))
    else if (value.length < maxLength) onChangeValue(value + key)
  }
  return (
    <FullScreen visible animation="none" onBack={() => !busy && onClose?.()} testID={testID}>
      <StatusBar icons="light" />
      <ScrollView
        style={{ backgroundColor: colours.screen }}
        contentContainerStyle={[styles.screen, { paddingTop: top + 8, paddingBottom: bottom + 12 }]}
      >
        <View
          role="dialog"
          tabIndex={-1}
          aria-label={title}
          style={[styles.card, { backgroundColor: colours.card }]}
        >
          {onClose && (
            <RoundButton
              icon="close"
              label={t('shared.close')}
              disabled={busy}
              color="on_primary"
              onPress={onClose}
              style={styles.close}
            />
          )}
          <View style={[styles.iconCircle, { backgroundColor: `${palette.primary}26` }]}>
            <Icon name={iconName} size={24} color={palette.primary} />
          </View>
          <CommonTypography
            role="heading"
            variant="subHeading3"
            fontFamily="Bold"
            textStyle={[styles.centred, { color: colours.foreground }]}
          >
            {title}
          </CommonTypography>
          <FaintText colour={colours.secondary}>{subtitle}</FaintText>
          <Animated.View
            role="img"
            aria-label={t('appLock.entered', {
              entered: formatDigits(value.length, language),
              length: formatDigits(maxLength, language),
            })}
            style={[styles.dots, dotsStyle]}
          >
            {Array.from({ length: maxLength }, (_, i) => (
              <View
                key={i}
                style={[
                  styles.dot,
                  { backgroundColor: i < value.length ? palette.primary : colours.control },
                ]}
              />
            ))}
          </Animated.View>
          <FaintText colour={colours.secondary}>
            {t('appLock.hint', { length: formatDigits(maxLength, language) })}
          </FaintText>
          <View aria-live="polite" style={styles.errorLine}>
            {!!errorText && (
              <CommonTypography variant="semiRegular" textStyle={[styles.centred, styles.error]}>
                {errorText}
              </CommonTypography>
            )}
          </View>
          <View style={[styles.keys, isDisabled && styles.faint]}>
            {KEYS.map((key) => (
              <Pressable
                key={key}
                role={key ? 'button' : undefined}
                aria-hidden={!key}
                accessibilityLabel={key === 'back' ? t('appLock.erase') : key}
                disabled={isDisabled || !key}
                onPress={() => press(key)}
                style={({ pressed }) => [
                  styles.key,
                  key !== '' && { backgroundColor: pressed ? palette.primary : colours.control },
                ]}
              >
                {key === 'back' ? (
                  <Icon name="backspace-outline" size={24} color={colours.foreground} />
                ) : (
                  <CommonTypography
                    variant="subHeading1"
                    fontFamily="Medium"
                    allowFontScaling={false}
                    textStyle={{ color: colours.foreground }}
                  >
                    {formatDigits(key, language)}
                  </CommonTypography>
                )}
              </Pressable>
            ))}
          </View>
          <CommonButton
            label={main.label}
            loading={busy}
            disabled={isDisabled || main.disabled}
            onPress={main.onPress}
            buttonStyle={styles.main}
          />
          {others.length > 0 && (
            <View style={styles.others}>
              {others.map(({ label, disabled = false, onPress }) => (
                <Pressable
                  key={label}
                  role="button"
                  accessibilityLabel={label}
                  disabled={busy || disabled}
                  onPress={onPress}
                  style={({ pressed }) => [
                    styles.other,
                    (pressed || busy || disabled) && styles.faint,
                  ]}
                >
                  <CommonTypography fontFamily="Medium" textStyle={{ color: colours.foreground }}>
                    {label}
                  </CommonTypography>
                </Pressable>
              ))}
            </View>
          )}
        </View>
      </ScrollView>
    </FullScreen>
  )
}

function FaintText({ colour, children }: { colour: string; children: ReactNode }) {
  return (
    <CommonTypography variant="semiRegular" textStyle={[styles.centred, { color: colour }]}>
      {children}
    </CommonTypography>
  )
}

const styles = StyleSheet.create({
  screen: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 16 },
  close: { position: 'absolute', top: 8, right: 8, zIndex: 1 },
  card: {
    // Gets the initial focus: hide the focus ring.
    outlineStyle: 'solid',
    outlineWidth: 0,
    alignItems: 'center',
    gap: 8,
    width: '100%',
    maxWidth: 380,
    borderRadius: 24,
    paddingHorizontal: 20,
    paddingVertical: 18,
  },
  iconCircle: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 48,
    height: 48,
    borderRadius: 24,
  },
  centred: { textAlign: 'center', lineHeight: 20 },
  dots: { flexDirection: 'row', gap: 14, marginVertical: 8 },
  dot: { width: 14, height: 14, borderRadius: 7 },
  // Reserves a line, so that a short error does not move the keys.
  errorLine: { minHeight: 20 },
  error: { color: '#F87171' },
  keys: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: 8,
    width: '100%',
    maxWidth: 300,
  },
  key: {
    alignItems: 'center',
    justifyContent: 'center',
    width: '30%',
    height: 50,
    borderRadius: 16,
  },
  faint: { opacity: 0.5 },
  main: { alignSelf: 'stretch', marginTop: 8 },
  others: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8 },
  other: { alignItems: 'center', justifyContent: 'center', minHeight: 44, paddingHorizontal: 20 },
})
