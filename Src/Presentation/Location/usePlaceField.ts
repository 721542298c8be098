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
const countLetters = (text: string) => text.trim().length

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
  minLetters?: number
  language?: PlaceLanguage
}

/** The state of a field that takes a place by name or from the phone's location. */
export function usePlaceField({
  value,
  onLocationSelect,
  onType,
  autoLocateOnMount,
  minLetters = 3,
  language,
}: PlaceFieldOptions) {
  const [text, setText] = useState(value)
  const [places, setPlaces] = useState<FoundPlace[]>([])
  const [isOpen, setOpen] = useState(false)
  const [isLocating, setLocating] = useState(false)
  const [isSearching, setSearching] = useState(false)
  const [notice, setNotice] = useState<Notice>()
  /** The text to search for; empty if the field's text was not typed. */
  const [query, setQuery] = useState('')

  const [lastValue, setLastValue] = useState(value)
  if (value !== lastValue) {
    setLastValue(value)
    // A new value that equals the text came from this field: there is nothing to reset.
    if (value !== text) {
      setText(value)
      setLocating(false)
      setSearching(false)
      setQuery('')
      setPlaces([])
      setNotice(undefined)
    }
  }

  /** Counts all changes of the field, so that a location found late overwrites nothing newer. */
  const changeCount = useRef(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: must run for each new form value
  useEffect(
    () => () => {
      changeCount.current += 1
    },
    [value],
  )

  useEffect(() => {
    if (countLetters(query) < minLetters) return
    let isCancelled = false
    const timer = setTimeout(async () => {
      const found = await searchPlaces(query, language).catch(() => undefined)
      if (isCancelled) return
      setSearching(false)
      setPlaces(found ?? [])
      setOpen(true)
      setNotice(found ? (found.length ? 'chooseOne' : 'nothingFound') : 'searchFailed')
    }, TYPING_PAUSE_MS)
    return () => {
      isCancelled = true
      clearTimeout(timer)
    }
  }, [query, minLetters, language])

  const ignorePendingResults = () => {
    changeCount.current += 1
    setLocating(false)
    setSearching(false)
    setNotice(undefined)
  }

  const choosePlace = (lat: number, lng: number, address: string) => {
    ignorePendingResults()
    setText(address)
    setQuery('')
    setPlaces([])
    setOpen(false)
    onLocationSelect(lat, lng, address)
  }

  const type = (input: string) => {
    ignorePendingResults()
    setText(input)
    setQuery(input)
    onType?.(input)
    setSearching(countLetters(input) >= minLetters)
    if (!countLetters(input)) setPlaces([])
  }

  const locate = async () => {
    ignorePendingResults()
    const countBefore = changeCount.current
    setLocating(true)
    const position = await currentPosition().catch((error: unknown) =>
      error instanceof PlatformError && error.code === 'refused' ? 'refused' : 'failed',
    )
    const isFound = typeof position === 'object'
    // Not located: keep the field's text. Dhaka is only a guess, for an empty field.
    if (!isFound && text) {
      if (changeCount.current !== countBefore) return
      ignorePendingResults()
      return setNotice(position === 'refused' ? 'refusedMessage' : 'notLocated')
    }
    const point = isFound ? { lat: position.latitude, lng: position.longitude } : DHAKA
    const address = await findAddress(point, language)
    if (changeCount.current !== countBefore) return
    choosePlace(point.lat, point.lng, address)
    if (!isFound) setNotice(position === 'refused' ? 'dhakaWithoutAccess' : 'dhakaInstead')
  }

  const locateOnMount = useEffectEvent(() => {
    if (autoLocateOnMount && !text) locate()
  })
  useEffect(() => locateOnMount(), [])

  return {
    text,
    suggestions: isOpen && places.length > 0 ? places : undefined,
    notice,
    isLocating,
    isSearching,
    type,
    open: () => setOpen(true),
    choose: ({ lat, lng, address }: Place) => choosePlace(lat, lng, address),
    clear: () => choosePlace(0, 0, ''),
    locate,
  }
}
