import { useEffect, useRef, useState } from 'react'
import { showAlert } from '@/Platform/dialogs/alert'
import { openAppSettings } from '@/Platform/otherApps/links'
import { PlatformError } from '@/Platform/phone/error'
import { currentPosition } from '@/Platform/phone/location'
import { useTranslation } from '@/Presentation/Translations/translator'
import { coordinatesText, findAddress, type PlaceLanguage } from '@/Services/Places/places'
import type { Place } from './appLocation'
import { followAddress } from './followAddress'

export interface PickedPlace {
  place: Place
  isFindingAddress: boolean
  isLocating: boolean
  /** The phone could not be located. A refused permission shows an alert instead. */
  notLocated: boolean
  pick(lat: number, lng: number): void
  locate(): Promise<void>
  /** Resolves to the place, after waiting a few seconds for its address if necessary. */
  settle(): Promise<Place>
}

/** The point that a person picks on a map. It can be used at once; its address is added later. */
export function usePickedPlace(start: Place, language?: PlaceLanguage): PickedPlace {
  const { t } = useTranslation()
  const [place, setPlace] = useState(() => ({
    ...start,
    address: start.address || coordinatesText(start.lat, start.lng),
  }))
  /** `place`, updated at once: a button may be pressed before a tapped point has been rendered. */
  const latest = useRef(place)
  const change = (changed: Place) => {
    latest.current = changed
    setPlace(changed)
  }
  const [isFindingAddress, setFindingAddress] = useState(false)
  const [isLocating, setLocating] = useState(false)
  const [notLocated, setNotLocated] = useState(false)
  const [addresses] = useState(() =>
    followAddress(
      (point) => findAddress(point, language),
      (address) => {
        change({ ...latest.current, address })
        setFindingAddress(false)
      },
    ),
  )
  /** Counts the picked points, so that a position found late does not replace a newer point. */
  const points = useRef(0)
  useEffect(
    () => () => {
      points.current += 1
      addresses.stop()
    },
    [addresses],
  )

  const pick = (lat: number, lng: number) => {
    points.current += 1
    setLocating(false)
    change({ lat, lng, address: coordinatesText(lat, lng) })
    setFindingAddress(true)
    setNotLocated(false)
    addresses.follow({ lat, lng })
  }

  const locate = async () => {
    const before = points.current
    setLocating(true)
    setNotLocated(false)
    const found = await currentPosition().catch((error: unknown) => error)
    if (points.current !== before) return
    setLocating(false)
    if (found instanceof PlatformError && found.code === 'refused') {
      showAlert(t('places.refusedTitle'), t('places.refusedMessage'), [
        { text: t('dialogs.cancel'), style: 'cancel' },
        { text: t('places.openSettings'), onPress: openAppSettings },
      ])
    } else if (found instanceof Error) {
      setNotLocated(true)
    } else {
      const { latitude, longitude } = found as Awaited<ReturnType<typeof currentPosition>>
      pick(latitude, longitude)
    }
  }

  const settle = async () => {
    const taken = latest.current
    return { ...taken, address: (await addresses.settle()) ?? taken.address }
  }

  return { place, isFindingAddress, isLocating, notLocated, pick, locate, settle }
}
