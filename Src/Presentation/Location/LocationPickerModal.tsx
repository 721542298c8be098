import { useState } from 'react'
import { Sheet } from '@/Platform/dialogs/Sheet'
import { useTranslation } from '@/Presentation/Translations/translator'
import { DHAKA } from './appLocation'
import { PlaceOnMap, TakePlaceButton } from './PlaceOnMap'
import { usePickedPlace } from './usePickedPlace'

interface LocationPickerModalProps {
  visible: boolean
  onClose(): void
  initialLat?: number
  initialLng?: number
  initialAddress?: string
  onSelect(lat: number, lng: number, address: string): void
}

/** A sheet in which a person picks a place on a map and hands it to the screen below. */
export function LocationPickerModal({
  visible,
  onClose,
  initialLat = DHAKA.lat,
  initialLng = DHAKA.lng,
  initialAddress = '',
  onSelect,
}: LocationPickerModalProps) {
  // Callers hand a taken place back at once: the closing sheet must not start over with it.
  const given = `${initialLat} ${initialLng} ${initialAddress}`
  const [shown, setShown] = useState(given)
  if (visible && shown !== given) setShown(given)
  return (
    <Sheet visible={visible} onClose={onClose} stops={['80%', '92%']} dragContent={false}>
      <Content
        key={shown}
        start={{ lat: initialLat, lng: initialLng, address: initialAddress }}
        onClose={onClose}
        onSelect={onSelect}
      />
    </Sheet>
  )
}

interface ContentProps extends Pick<LocationPickerModalProps, 'onClose' | 'onSelect'> {
  start: { lat: number; lng: number; address: string }
}

function Content({ start, onClose, onSelect }: ContentProps) {
  const { t } = useTranslation()
  const picked = usePickedPlace(start)
  const [isTaking, setTaking] = useState(false)
  const take = async () => {
    setTaking(true)
    const { lat, lng, address } = await picked.settle()
    setTaking(false)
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
      <TakePlaceButton
        label={t('places.use')}
        isBusy={isTaking || picked.isLocating}
        onPress={take}
      />
    </PlaceOnMap>
  )
}
