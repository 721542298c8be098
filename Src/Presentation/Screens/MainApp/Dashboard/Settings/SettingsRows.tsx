import type { ReactNode } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon, type IconName } from '@/Presentation/Components/Icon'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'

export function Section({ title, children }: { title?: string; children: ReactNode }) {
  const palette = useDravikTheme()
  return (
    <View style={styles.section}>
      {title && (
        <CommonTypography
          role="heading"
          variant="semiRegular"
          fontFamily="Bold"
          color="secondaryContent"
          textStyle={styles.title}
        >
          {title}
        </CommonTypography>
      )}
      <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>{children}</View>
    </View>
  )
}

interface RowTextsProps {
  icon: IconName
  title: string
  text?: string
  isDangerous?: boolean
}

function RowTexts({ icon, title, text, isDangerous }: RowTextsProps) {
  const palette = useDravikTheme()
  const danger = isDangerous ? { color: palette.error } : undefined
  return (
    <>
      <Icon name={icon} size={22} color={isDangerous ? palette.error : palette.primary} />
      <View style={styles.texts}>
        <CommonTypography fontFamily="Medium" textStyle={danger}>
          {title}
        </CommonTypography>
        {text && (
          <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.text}>
            {text}
          </CommonTypography>
        )}
      </View>
    </>
  )
}

interface SettingsRowProps extends RowTextsProps {
  busy?: boolean
  /** In place of the arrow. */
  end?: ReactNode
  onPress(): void
}

export function SettingsRow({ busy = false, end, onPress, ...texts }: SettingsRowProps) {
  const palette = useDravikTheme()
  return (
    <Pressable
      role="button"
      accessibilityLabel={texts.title}
      disabled={busy}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && { backgroundColor: `${palette.primary}14` }]}
    >
      <RowTexts {...texts} />
      {busy ? (
        <ActivityIndicator size={18} color={palette.primary} />
      ) : end === undefined ? (
        <Icon name="chevron-forward" size={18} color={palette.secondaryContent} />
      ) : (
        end
      )}
    </Pressable>
  )
}

/** Whether something is on, as a mark at the end of a row. */
export function Pill({ text, isOn }: { text: string; isOn: boolean }) {
  const palette = useDravikTheme()
  const ground = isOn ? `${palette.primary}26` : palette.base_400
  return (
    <View style={[styles.pill, { backgroundColor: ground }]}>
      <CommonTypography
        variant="small"
        fontFamily="Bold"
        color={isOn ? 'primary' : 'secondaryContent'}
      >
        {text}
      </CommonTypography>
    </View>
  )
}

interface ChoiceRowProps<Key extends string> extends RowTextsProps {
  choices: readonly { key: Key; label: string }[]
  selected: Key
  onSelect(key: Key): void
}

/** A setting with a few values, each with its button. */
export function ChoiceRow<Key extends string>(props: ChoiceRowProps<Key>) {
  const { choices, selected, onSelect, ...texts } = props
  const palette = useDravikTheme()
  return (
    <View>
      <View style={styles.row}>
        <RowTexts {...texts} />
      </View>
      <View role="radiogroup" aria-label={texts.title} style={styles.choices}>
        {choices.map(({ key, label }) => {
          const isSelected = key === selected
          return (
            <Pressable
              key={key}
              role="radio"
              aria-checked={isSelected}
              accessibilityLabel={label}
              hitSlop={4}
              onPress={() => onSelect(key)}
              style={({ pressed }) => [
                styles.choice,
                { backgroundColor: isSelected ? palette.primary : palette.base_400 },
                pressed && styles.pressed,
              ]}
            >
              <CommonTypography
                variant="semiRegular"
                fontFamily="Medium"
                color={isSelected ? 'on_primary' : 'primaryContent'}
              >
                {label}
              </CommonTypography>
            </Pressable>
          )
        })}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  section: { marginHorizontal: 16, marginTop: 20 },
  title: { marginLeft: 4, marginBottom: 8 },
  card: { borderRadius: 16, overflow: 'hidden' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 56,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  texts: { flex: 1, gap: 2 },
  text: { lineHeight: 20 },
  pill: { paddingHorizontal: 10, paddingVertical: 4, borderRadius: 12 },
  choices: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    paddingLeft: 52,
    paddingRight: 16,
    paddingBottom: 14,
  },
  choice: { justifyContent: 'center', minHeight: 36, paddingHorizontal: 14, borderRadius: 18 },
  pressed: { opacity: 0.7 },
})
