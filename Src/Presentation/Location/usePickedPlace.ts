import { useEffect, useRef, useState } from 'react'
import { showAlert } from '@/Platform/dialogs/alert'
import { openAppSettings } from '@/Platform/otherApps/links'
import { PlatformError } from '@/Platform/phone/error'
import { currentPosition } from '@/Platform/phone/location'
import { useTranslation } from '@/Presentation/Translations/translator'
import { coordinatesText, findAddress, type PlaceLanguage } from '@/Services/Places/places'
import type { Place } from './appLocation'
import { createAddressLookup } from './createAddressLookup'

export interface PickedPlace {
  place: Place
  isFindingAddress: boolean
  isLocating: boolean
  /** The phone could not be located. A refused permission shows an alert instead. */
  hasLocatingFailed: boolean
  pick(lat: number, lng: number): void
  locate(): Promise<void>
  /** Resolves to the place, after waiting a few seconds for its address if necessary. */
  waitForPlace(): Promise<Place>
}

/** The point that a person picks on a map. It can be used at once; its address is added later. */
export function usePickedPlace(initialPlace: Place, language?: PlaceLanguage): PickedPlace {
  const { t } = useTranslation()
  const [place, setPlace] = useState(() => ({
    ...initialPlace,
    address: initialPlace.address || coordinatesText(initialPlace.lat, initialPlace.lng),
  }))
  /** `place`, updated at once: a button may be pressed before a tapped point has been rendered. */
  const latest = useRef(place)
  const updatePlace = (newPlace: Place) => {
    latest.current = newPlace
    setPlace(newPlace)
  }
  const [isFindingAddress, setFindingAddress] = useState(false)
  const [isLocating, setLocating] = useState(false)
  const [hasLocatingFailed, setLocatingFailed] = useState(false)
  const [addressLookup] = useState(() =>
    createAddressLookup(
      (point) => findAddress(point, language),
      (address) => {
        updatePlace({ ...latest.current, address })
        setFindingAddress(false)
      },
    ),
  )
  /** Counts the picked points, so that a position found late does not replace a newer point. */
  const pickCount = useRef(0)
  useEffect(
    () => () => {
      pickCount.current += 1
      addressLookup.stop()
    },
    [addressLookup],
  )

  const pick = (lat: number, lng: number) => {
    pickCount.current += 1
    setLocating(false)
    updatePlace({ lat, lng, address: coordinatesText(lat, lng) })
    setFindingAddress(true)
    setLocatingFailed(false)
    addressLookup.request({ lat, lng })
  }

  const locate = async () => {
    const countBefore = pickCount.current
    setLocating(true)
    setLocatingFailed(false)
    const position = await currentPosition().catch((error: unknown) => error)
    if (pickCount.current !== countBefore) return
    setLocating(false)
    if (position instanceof PlatformError && position.code === 'refused') {
      showAlert(t('places.refusedTitle'), t('places.refusedMessage'), [
        { text: t('dialogs.cancel'), style: 'cancel' },
        { text: t('places.openSettings'), onPress: openAppSettings },
      ])
    } else if (position instanceof Error) {
      setLocatingFailed(true)
    } else {
      const { latitude, longitude } = position as Awaited<ReturnType<typeof currentPosition>>
      pick(latitude, longitude)
    }
  }

  const waitForPlace = async () => {
    const current = latest.current
    return { ...current, address: (await addressLookup.waitForLatest()) ?? current.address }
  }

  return { place, isFindingAddress, isLocating, hasLocatingFailed, pick, locate, waitForPlace }
}
