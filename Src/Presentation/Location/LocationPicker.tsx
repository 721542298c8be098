import { useState } from 'react'
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, TextInput, View } from 'react-native'
import { useRoomBelow } from '@/Platform/touch/formRoom'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { SpokenText } from '@/Presentation/Components/SpokenText'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { customFont } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { usePlaceField } from './usePlaceField'

export interface LocationPickerProps {
  value: string
  /** Comes with 0, 0 and no address when the person clears the field: no place. */
  onLocationSelect(lat: number, lng: number, address: string): void
  /** What is typed while it is no place yet; empty as soon as it is one. */
  onTyping?(text: string): void
  placeholder?: string
  error?: string
  /** Fills an empty field with where the phone is. */
  autoLocateOnMount?: boolean
}

const GAP = 6
/** The most that the places found may take. */
const LIST = 200

/** A field for forms that suggests places by name and finds where the phone is. */
export function LocationPicker({
  value,
  onLocationSelect,
  onTyping,
  placeholder,
  error,
  autoLocateOnMount = false,
}: LocationPickerProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const [isFocused, setFocused] = useState(false)
  const field = usePlaceField({ value, onLocationSelect, onTyping, autoLocateOnMount })
  const { text, found, notice, isLocating } = field
  useRoomBelow(found ? LIST + 2 * GAP : 0)
  const hint = placeholder ?? t('places.searchHint')
  const line = palette.dark ? palette.base_500 : '#D5D9DF'
  const border = error ? '#ef4444' : isFocused ? palette.primary : line

  return (
    <View style={styles.all}>
      <View style={[styles.field, { backgroundColor: palette.base_100, borderColor: border }]}>
        {text ? (
          <Pressable
            role="button"
            accessibilityLabel={t('places.clear')}
            onPress={field.clear}
            style={styles.side}
          >
            <Icon name="close-circle" size={20} color={palette.secondaryContent} />
          </Pressable>
        ) : (
          <View style={styles.side}>
            <Icon name="search" size={20} color={palette.secondaryContent} />
          </View>
        )}
        <TextInput
          accessibilityLabel={hint}
          value={text}
          onChangeText={field.type}
          placeholder={hint}
          placeholderTextColor={palette.secondaryContent}
          selectionColor={palette.primary}
          autoCorrect={false}
          onFocus={() => {
            setFocused(true)
            field.open()
          }}
          onBlur={() => setFocused(false)}
          style={[styles.input, { color: palette.text1 }]}
        />
        <Pressable
          role="button"
          accessibilityLabel={t('places.locateMe')}
          aria-busy={isLocating}
          disabled={isLocating}
          onPress={field.locate}
          style={styles.side}
        >
          {isLocating ? (
            <ActivityIndicator size={20} color={palette.primary} />
          ) : (
            <Icon name="locate" size={22} color={palette.primary} />
          )}
        </Pressable>
      </View>
      {found && (
        <ScrollView
          nestedScrollEnabled
          keyboardShouldPersistTaps="handled"
          style={[styles.list, { backgroundColor: palette.base_100, borderColor: line }]}
        >
          {found.map((place) => (
            <Pressable
              key={place.id}
              role="button"
              onPress={() => field.choose(place)}
              style={styles.row}
            >
              <Icon name="location" size={20} color={palette.primary} />
              <CommonTypography variant="semiRegular" numberOfLines={2} style={styles.grow}>
                {place.address}
              </CommonTypography>
            </Pressable>
          ))}
        </ScrollView>
      )}
      {error && (
        <SpokenText isUrgent variant="small" style={styles.error}>
          {error}
        </SpokenText>
      )}
      <SpokenText variant="small" color="secondaryContent">
        {t(notice ? `places.${notice}` : 'places.fieldHint')}
      </SpokenText>
    </View>
  )
}

const styles = StyleSheet.create({
  all: { gap: GAP },
  field: { flexDirection: 'row', minHeight: 54, borderWidth: 1, borderRadius: 14 },
  side: { width: 46, alignItems: 'center', justifyContent: 'center' },
  input: {
    flex: 1,
    minWidth: 0,
    fontFamily: customFont.PrimaryRegular,
    fontSize: 16,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  list: { maxHeight: LIST, borderWidth: 1, borderRadius: 14 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 48, padding: 12 },
  grow: { flex: 1 },
  error: { color: '#ef4444' },
})
