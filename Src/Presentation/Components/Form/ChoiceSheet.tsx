import { Pressable, StyleSheet, View } from 'react-native'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import type { SheetProps } from '@/Platform/dialogs/Sheet.types'
import { useSheetHeight } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface ChoiceSheetProps<T extends string> extends Pick<SheetProps, 'visible' | 'onClose'> {
  title: string
  options: readonly T[]
  labelOf(option: T): string
  chosen: T | ''
  onChoose(option: T): void
}

/** Height of the drag handle and of the space around title and list. */
const OTHER_HEIGHT = 64

/** A sheet with a list of options. Pressing one chooses it and closes the sheet. */
export function ChoiceSheet<T extends string>({
  title,
  options,
  labelOf,
  chosen,
  onChoose,
  ...sheet
}: ChoiceSheetProps<T>) {
  const palette = useDravikTheme()
  const { t } = useTranslation('authOnboardingStack')
  const heightFor = useSheetHeight()
  return (
    <Sheet {...sheet} heights={[heightFor(options.length, OTHER_HEIGHT)]}>
      <CommonTypography
        role="heading"
        variant="medium"
        fontFamily="Bold"
        color="text1"
        textStyle={styles.title}
      >
        {title}
      </CommonTypography>
      <SheetScroll contentContainerStyle={styles.list}>
        <View role="radiogroup" aria-label={title}>
          {options.map((option) => {
            const isChosen = option === chosen
            return (
              <Pressable
                key={option}
                role="radio"
                aria-checked={isChosen}
                accessibilityLabel={labelOf(option)}
                onPress={() => {
                  onChoose(option)
                  sheet.onClose()
                }}
                style={({ pressed }) => [
                  styles.row,
                  pressed && { backgroundColor: palette.surface4 },
                  isChosen && { backgroundColor: `${palette.primary}1F` },
                ]}
              >
                <CommonTypography fontFamily={isChosen ? 'Bold' : 'Regular'} color="text1">
                  {labelOf(option)}
                </CommonTypography>
                {isChosen && (
                  <CommonTypography variant="semiRegular" fontFamily="Medium" color="primaryText">
                    {t('profileSetup.selected')}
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
  list: { paddingHorizontal: 12, paddingBottom: 16 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 52,
    paddingHorizontal: 12,
    borderRadius: 12,
  },
})
