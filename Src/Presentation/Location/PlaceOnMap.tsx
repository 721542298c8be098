import type { ReactNode } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { AreaMap } from './AreaMap'
import { placeName } from './placeName'
import type { PickedPlace } from './usePickedPlace'

interface PlaceOnMapProps {
  title: string
  help?: string
  picked: PickedPlace
  onClose(): void
  /** The button that confirms the place. */
  children: ReactNode
}

/** The content of a sheet for picking a place on a map. */
export function PlaceOnMap({ title, help, picked, onClose, children }: PlaceOnMapProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { place, isFindingAddress, isLocating, hasLocatingFailed, pick, locate } = picked
  return (
    <View testID="place-on-map" style={styles.content}>
      <View style={styles.header}>
        <CommonTypography
          variant="subHeading3"
          fontFamily="Bold"
          role="heading"
          style={styles.grow}
        >
          {title}
        </CommonTypography>
        <Pressable
          role="button"
          accessibilityLabel={t('shared.close')}
          hitSlop={12}
          onPress={onClose}
        >
          <Icon name="close" />
        </Pressable>
      </View>
      {help && (
        <CommonTypography variant="semiRegular" style={styles.faint}>
          {help}
        </CommonTypography>
      )}
      <AreaMap lat={place.lat} lng={place.lng} onSelect={pick} style={styles.map} />
      <View style={styles.address}>
        <Icon name="location" size={20} color={palette.primary} />
        <View aria-live="polite" style={styles.grow}>
          <CommonTypography
            variant="semiRegular"
            numberOfLines={2}
            style={isFindingAddress && styles.faint}
          >
            {isFindingAddress ? t('places.findingAddress') : placeName(place.address, language, t)}
          </CommonTypography>
        </View>
      </View>
      {hasLocatingFailed && (
        <SpokenText isUrgent variant="semiRegular" color="errorText">
          {t('places.notLocated')}
        </SpokenText>
      )}
      <View style={styles.buttons}>
        <Pressable
          role="button"
          disabled={isLocating}
          aria-busy={isLocating}
          onPress={locate}
          style={[styles.button, { borderColor: palette.primary }]}
        >
          {isLocating ? (
            <ActivityIndicator size={20} color={palette.primary} />
          ) : (
            <Icon name="locate" size={20} color={palette.primary} />
          )}
          <CommonTypography
            variant="semiRegular"
            fontFamily="Medium"
            style={{ color: palette.primaryText }}
          >
            {t('places.locateMe')}
          </CommonTypography>
        </Pressable>
        {children}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  content: { flex: 1, gap: 12, padding: 16, paddingTop: 4 },
  header: { flexDirection: 'row', alignItems: 'center' },
  grow: { flex: 1 },
  // On small phones the map shrinks, so that the buttons stay visible.
  map: { flex: 1, minHeight: 120 },
  faint: { opacity: 0.7 },
  address: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44 },
  buttons: { flexDirection: 'row', gap: 12 },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 48,
    paddingHorizontal: 14,
    borderRadius: 24,
    borderWidth: 1,
  },
})
