import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { PlatformError } from '@/Platform/phone/error'
import { currentPosition } from '@/Platform/phone/location'
import {
  type FoundPlace,
  findAddress,
  type PlaceLanguage,
  searchPlaces,
} from '@/Services/Places/places'
import { DHAKA, type Place } from './appLocation'

const TYPING_PAUSE_MS = 500
const lettersIn = (text: string) => text.trim().length

type Notice =
  | 'chooseOne'
  | 'nothingFound'
  | 'searchFailed'
  | 'dhakaInstead'
  | 'dhakaWithoutAccess'
  | 'notLocated'
  | 'refusedMessage'

interface PlaceFieldOptions {
  value: string
  onLocationSelect(lat: number, lng: number, address: string): void
  onType?(text: string): void
  autoLocateOnMount: boolean
  /** How many letters must be typed before the search starts. */
  fewestLetters?: number
  language?: PlaceLanguage
}

/** The state of a field that takes a place by name or from the phone's location. */
export function usePlaceField({
  value,
  onLocationSelect,
  onType,
  autoLocateOnMount,
  fewestLetters = 3,
  language,
}: PlaceFieldOptions) {
  const [text, setText] = useState(value)
  const [places, setPlaces] = useState<FoundPlace[]>([])
  const [isOpen, setOpen] = useState(false)
  const [isLocating, setLocating] = useState(false)
  const [isSearching, setSearching] = useState(false)
  const [notice, setNotice] = useState<Notice>()
  /** The text to search for; empty if the field's text was not typed. */
  const [typed, setTyped] = useState('')

  const [lastValue, setLastValue] = useState(value)
  if (value !== lastValue) {
    setLastValue(value)
    // A new value that equals the text came from this field: there is nothing to reset.
    if (value !== text) {
      setText(value)
      setLocating(false)
      setSearching(false)
      setTyped('')
      setPlaces([])
      setNotice(undefined)
    }
  }

  /** Counts all changes of the field, so that a location found late overwrites nothing newer. */
  const steps = useRef(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: must run for each new form value
  useEffect(
    () => () => {
      steps.current += 1
    },
    [value],
  )

  useEffect(() => {
    if (lettersIn(typed) < fewestLetters) return
    let isOver = false
    const timer = setTimeout(async () => {
      const found = await searchPlaces(typed, language).catch(() => undefined)
      if (isOver) return
      setSearching(false)
      setPlaces(found ?? [])
      setOpen(true)
      setNotice(found ? (found.length ? 'chooseOne' : 'nothingFound') : 'searchFailed')
    }, TYPING_PAUSE_MS)
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [typed, fewestLetters, language])

  const begin = () => {
    steps.current += 1
    setLocating(false)
    setSearching(false)
    setNotice(undefined)
  }

  const take = (lat: number, lng: number, address: string) => {
    begin()
    setText(address)
    setTyped('')
    setPlaces([])
    setOpen(false)
    onLocationSelect(lat, lng, address)
  }

  const type = (changed: string) => {
    begin()
    setText(changed)
    setTyped(changed)
    onType?.(changed)
    setSearching(lettersIn(changed) >= fewestLetters)
    if (!lettersIn(changed)) setPlaces([])
  }

  const locate = async () => {
    begin()
    const step = steps.current
    setLocating(true)
    const found = await currentPosition().catch((error: unknown) =>
      error instanceof PlatformError && error.code === 'refused' ? 'refused' : 'failed',
    )
    const isFound = typeof found === 'object'
    // Not located: keep the field's text. Dhaka is only a guess, for an empty field.
    if (!isFound && text) {
      if (steps.current !== step) return
      begin()
      return setNotice(found === 'refused' ? 'refusedMessage' : 'notLocated')
    }
    const point = isFound ? { lat: found.latitude, lng: found.longitude } : DHAKA
    const address = await findAddress(point, language)
    if (steps.current !== step) return
    take(point.lat, point.lng, address)
    if (!isFound) setNotice(found === 'refused' ? 'dhakaWithoutAccess' : 'dhakaInstead')
  }

  const start = useEffectEvent(() => {
    if (autoLocateOnMount && !text) locate()
  })
  useEffect(() => start(), [])

  return {
    text,
    found: isOpen && places.length > 0 ? places : undefined,
    notice,
    isLocating,
    isSearching,
    type,
    open: () => setOpen(true),
    choose: ({ lat, lng, address }: Place) => take(lat, lng, address),
    clear: () => take(0, 0, ''),
    locate,
  }
}
