import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Sheet, SheetScroll } from '@/Platform/Sheet'
import type { SheetProps } from '@/Platform/Sheet.types'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useAppTheme } from '@/Presentation/Theme/theme'

interface ChoiceSheetProps extends Pick<SheetProps, 'visible' | 'onClose' | 'stops'> {
  title: string
  options: { label: string; value: string }[]
  chosen: string
  onChoose(value: string): void
}

/** One of a few things, chosen with one press. */
export function ChoiceSheet({ title, options, chosen, onChoose, ...sheet }: ChoiceSheetProps) {
  const { colors } = useAppTheme()
  const { bottom } = useSafeAreaInsets()
  return (
    <Sheet {...sheet}>
      <CommonTypography
        role="heading"
        variant="medium"
        fontFamily="Bold"
        textStyle={[styles.title, { color: colors.text1 }]}
      >
        {title}
      </CommonTypography>
      <SheetScroll contentContainerStyle={[styles.list, { paddingBottom: bottom + 16 }]}>
        <View role="radiogroup" aria-label={title}>
          {options.map(({ label, value }) => {
            const isChosen = value === chosen
            return (
              <Pressable
                key={value}
                role="radio"
                aria-checked={isChosen}
                accessibilityLabel={label}
                onPress={() => {
                  onChoose(value)
                  sheet.onClose()
                }}
                style={({ pressed }) => [
                  styles.row,
                  pressed && { backgroundColor: colors.surface4 },
                  isChosen && { backgroundColor: `${colors.primary}1F` },
                ]}
              >
                <CommonTypography
                  fontFamily={isChosen ? 'Bold' : 'Regular'}
                  textStyle={{ color: colors.text1 }}
                >
                  {label}
                </CommonTypography>
                {isChosen && (
                  <CommonTypography
                    variant="semiRegular"
                    fontFamily="Medium"
                    textStyle={{ color: colors.primary }}
                  >
                    Selected
                  </CommonTypography>
                )}
              </Pressable>
            )
          })}
        </View>
      </SheetScroll>
    </Sheet>
  )
}

const styles = StyleSheet.create({
  title: { paddingHorizontal: 24, paddingTop: 8, paddingBottom: 12 },
  list: { paddingHorizontal: 12 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 52,
    paddingHorizontal: 12,
    borderRadius: 12,
  },
})
