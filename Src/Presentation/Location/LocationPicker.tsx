import { useState } from 'react'
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { useSpaceBelow } from '@/Platform/touch/formRoom'
import { FieldBox } from '@/Presentation/Components/Form/Field'
import { FieldInput } from '@/Presentation/Components/Form/FieldInput'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { addressParts } from '@/Services/Places/places'
import { MapLocationPicker } from './MapLocationPicker'
import { usePlaceField } from './usePlaceField'

interface LocationPickerProps {
  value: string
  /** The point that the map shows when it opens. */
  latitude?: number
  longitude?: number
  /** Called with the new place, or with 0, 0 and an empty address when the field is cleared. */
  onLocationSelect(lat: number, lng: number, address: string): void
  /** Called with the text as it is typed; a chosen place goes to `onLocationSelect`. */
  onType?(text: string): void
  /** The field's name for screen readers; by default the placeholder. */
  label?: string
  placeholder?: string
  /** Replaces the text that explains how to use the field. */
  hint?: string
  hasError?: boolean
  /** Fills an empty field with the phone's location, or with Dhaka if that cannot be found. */
  autoLocateOnMount?: boolean
}

const GAP = 6
/** The greatest height of the list of suggested places. */
const MAX_LIST_HEIGHT = 200

/** A field that suggests places by name, can locate the phone, and opens a map to choose from. */
export function LocationPicker(props: LocationPickerProps) {
  const { value, latitude, longitude, onLocationSelect, onType, hasError, hint } = props
  const { autoLocateOnMount = false } = props
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const [isFocused, setFocused] = useState(false)
  const [isMapOpen, setMapOpen] = useState(false)
  const field = usePlaceField({ value, onLocationSelect, onType, autoLocateOnMount })
  const { text, suggestions, notice, isLocating } = field
  useSpaceBelow(suggestions ? MAX_LIST_HEIGHT + 2 * GAP : 0)
  const placeholder = props.placeholder ?? t('places.searchHint')
  // Maps lack most houses and shops: "Try another spelling" would not help with a whole address.
  const isAddressUnknown = notice === 'nothingFound' && addressParts(text).length > 1
  const helpText =
    notice && !isAddressUnknown ? t(`places.${notice}`) : (hint ?? t('places.fieldHint'))

  return (
    <View style={styles.all}>
      <FieldBox isActive={isFocused} hasError={hasError}>
        <FieldInput
          accessibilityLabel={props.label ?? placeholder}
          value={text}
          onChangeText={field.type}
          placeholder={placeholder}
          autoCorrect={false}
          onFocus={() => {
            setFocused(true)
            field.open()
          }}
          onBlur={() => setFocused(false)}
        />
        {text !== '' && (
          <SideButton icon="close-circle" label={t('places.clear')} onPress={field.clear} />
        )}
        {isLocating ? (
          <ActivityIndicator size={20} color={palette.primary} style={styles.side} />
        ) : (
          <SideButton icon="locate" label={t('places.locateMe')} onPress={field.locate} isMain />
        )}
        <SideButton
          icon="map-outline"
          label={t('places.onMap')}
          onPress={() => setMapOpen(true)}
          isMain
        />
      </FieldBox>
      {suggestions && (
        <ScrollView
          nestedScrollEnabled
          keyboardShouldPersistTaps="handled"
          style={[styles.list, { backgroundColor: palette.base_100, borderColor: palette.line }]}
        >
          {suggestions.map((place) => (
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
      {helpText && (
        <SpokenText variant="small" color="secondaryContent">
          {helpText}
        </SpokenText>
      )}
      <MapLocationPicker
        visible={isMapOpen}
        initialLat={latitude}
        initialLng={longitude}
        onClose={() => setMapOpen(false)}
        onSelect={({ address, latitude, longitude }) =>
          field.choose({ lat: latitude, lng: longitude, address })
        }
      />
    </View>
  )
}

interface SideButtonProps {
  icon: IconName
  label: string
  isMain?: boolean
  onPress(): void
}

function SideButton({ icon, label, isMain, onPress }: SideButtonProps) {
  const palette = useDravikTheme()
  return (
    <Pressable role="button" accessibilityLabel={label} onPress={onPress} style={styles.side}>
      <Icon name={icon} size={22} color={isMain ? palette.primary : palette.secondaryContent} />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  all: { gap: GAP },
  side: { alignItems: 'center', justifyContent: 'center', width: 40, height: 48 },
  list: { maxHeight: MAX_LIST_HEIGHT, borderWidth: 1, borderRadius: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 48, padding: 12 },
  grow: { flex: 1 },
})
