import { useRef, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { WebPage, type WebPageHandle } from '@/Platform/webPages/WebPage'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { coordinatesText } from '@/Services/Places/places'
import { DHAKA } from './appLocation'
import { parseMapMessage } from './parseMapMessage'
import type { PickedLocation } from './pickedLocation'
import { useMapHtml } from './useMapHtml'

interface MapLocationPickerProps {
  visible: boolean
  onClose(): void
  onSelect(place: PickedLocation): void
  initialLat?: number
  initialLng?: number
}

/** A full-screen map to pick a place: the person moves the map under a fixed pin. */
export function MapLocationPicker({
  visible,
  onClose,
  initialLat = DHAKA.lat,
  initialLng = DHAKA.lng,
  onSelect,
}: MapLocationPickerProps) {
  return (
    <FullScreen visible={visible} onBack={onClose} animation="slide">
      <Content
        key={`${initialLat} ${initialLng}`}
        lat={initialLat}
        lng={initialLng}
        onClose={onClose}
        onSelect={onSelect}
      />
    </FullScreen>
  )
}

interface ContentProps extends Pick<MapLocationPickerProps, 'onClose' | 'onSelect'> {
  lat: number
  lng: number
}

function Content({ lat, lng, onClose, onSelect }: ContentProps) {
  const palette = useDravikTheme()
  const { OrientationRS } = useResponsiveSize()
  const { top, bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const html = useMapHtml(({ buildCrosshairHtml }) => buildCrosshairHtml(lat, lng))
  const page = useRef<WebPageHandle>(null)
  const [isLoaded, setLoaded] = useState(false)
  const [isConfirming, setConfirming] = useState(false)
  /** Empty while the address is being looked up; `null`: it was not found. */
  const [address, setAddress] = useState<string | null>('')

  const onMessage = (text: string) => {
    const message = parseMapMessage(text)
    if (message?.type === 'addressUpdate') setAddress(message.address)
    if (message?.type === 'error') setAddress(null)
    if (message?.type !== 'confirm') return
    const { latitude, longitude, address: foundAddress } = message
    setConfirming(false)
    // Without an address use the coordinates: an empty address would clear the field.
    onSelect({ latitude, longitude, address: foundAddress || coordinatesText(latitude, longitude) })
    onClose()
  }

  const closeSize = OrientationRS(24)
  return (
    <View style={[styles.screen, { backgroundColor: palette.base_200, paddingTop: top }]}>
      <View style={styles.header}>
        <Pressable
          role="button"
          accessibilityLabel={t('shared.close')}
          hitSlop={12}
          onPress={onClose}
        >
          <Icon name="close" size={closeSize} />
        </Pressable>
        <CommonTypography fontFamily="Bold" role="heading">
          {t('places.crosshairTitle')}
        </CommonTypography>
        <View style={{ width: closeSize }} />
      </View>
      <View style={styles.map}>
        {html && (
          <WebPage ref={page} html={html} onMessage={onMessage} onLoadEnd={() => setLoaded(true)} />
        )}
        {!isLoaded && (
          <View
            style={[StyleSheet.absoluteFill, styles.loading, { backgroundColor: palette.base_300 }]}
          >
            <ActivityIndicator size="large" color={palette.primary} />
          </View>
        )}
      </View>
      <View
        style={[styles.footer, { backgroundColor: palette.base_100, paddingBottom: 16 + bottom }]}
      >
        <SpokenText variant="semiRegular" numberOfLines={2} style={styles.address}>
          {address === null ? t('places.noAddress') : address || t('places.findingAddress')}
        </SpokenText>
        <CommonButton
          label={t('places.pickThis')}
          loading={isConfirming}
          disabled={!isLoaded}
          onPress={() => {
            setConfirming(true)
            page.current?.call('confirmSelection')
          }}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: 56,
    paddingHorizontal: 16,
  },
  map: { flex: 1 },
  loading: { alignItems: 'center', justifyContent: 'center' },
  footer: { gap: 12, padding: 16 },
  address: { minHeight: 42, textAlign: 'center', textAlignVertical: 'center' },
})
