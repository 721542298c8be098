import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { Sheet } from '@/Platform/dialogs/Sheet'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { useIsMounted } from '@/Presentation/Hooks/useIsMounted'
import { useTranslation } from '@/Presentation/Translations/translator'
import { DHAKA } from './appLocation'
import { PlaceOnMap } from './PlaceOnMap'
import { usePickedPlace } from './usePickedPlace'

interface LocationPickerModalProps {
  visible: boolean
  onClose(): void
  initialLat?: number
  initialLng?: number
  initialAddress?: string
  onSelect(lat: number, lng: number, address: string): void
}

/** A sheet for picking a place on a map. It saves nothing, unlike `LocationPickerSheet`. */
export function LocationPickerModal({
  visible,
  onClose,
  initialLat = DHAKA.lat,
  initialLng = DHAKA.lng,
  initialAddress = '',
  onSelect,
}: LocationPickerModalProps) {
  // Ignores new initial values while the sheet closes: callers pass the chosen place back at once,
  // and a new `key` would reset the content.
  const initialKey = `${initialLat} ${initialLng} ${initialAddress}`
  const [contentKey, setContentKey] = useState(initialKey)
  if (visible && contentKey !== initialKey) setContentKey(initialKey)
  return (
    <Sheet visible={visible} onClose={onClose} heights={['80%', '92%']} dragContent={false}>
      <Content
        key={contentKey}
        initialPlace={{ lat: initialLat, lng: initialLng, address: initialAddress }}
        onClose={onClose}
        onSelect={onSelect}
      />
    </Sheet>
  )
}

interface ContentProps extends Pick<LocationPickerModalProps, 'onClose' | 'onSelect'> {
  initialPlace: { lat: number; lng: number; address: string }
}

function Content({ initialPlace, onClose, onSelect }: ContentProps) {
  const { t } = useTranslation()
  const picked = usePickedPlace(initialPlace)
  const [isConfirming, setConfirming] = useState(false)
  const isMounted = useIsMounted()
  const confirmPlace = async () => {
    setConfirming(true)
    const { lat, lng, address } = await picked.waitForPlace()
    // The person closed the sheet during the address lookup: that cancels the choice.
    if (!isMounted()) return
    setConfirming(false)
    onSelect(lat, lng, address)
    onClose()
  }
  return (
    <PlaceOnMap
      title={t('places.pickTitle')}
      help={t('places.pickHelp')}
      picked={picked}
      onClose={onClose}
    >
      <CommonButton
        label={t('places.use')}
        loading={isConfirming}
        disabled={picked.isLocating}
        onPress={confirmPlace}
        buttonStyle={styles.button}
      />
    </PlaceOnMap>
  )
}

const styles = StyleSheet.create({ button: { flex: 1 } })
