import { useEffect, useRef, useState } from 'react'
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { WebPage, type WebPageHandle } from '@/Platform/webPages/WebPage'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { parseMapMessage } from './parseMapMessage'
import { useMapHtml } from './useMapHtml'

interface AreaMapProps {
  lat: number
  lng: number
  /** Draws a circle around the point. It can be resized, but not added or removed later. */
  radiusKm?: number
  /** The colour of the circle. */
  color?: string
  /** Called when the person has tapped the map. The marker has moved already. */
  onSelect(lat: number, lng: number): void
  style?: StyleProp<ViewStyle>
}

/** A street map with a marker. Its web page loads once; a new point or radius is sent to it. */
export function AreaMap({ lat, lng, radiusKm, color, onSelect, style }: AreaMapProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const [initial] = useState({ lat, lng, radiusKm })
  const html = useMapHtml(({ buildLeafletMapHtml }) =>
    buildLeafletMapHtml({
      initialLat: initial.lat,
      initialLng: initial.lng,
      radiusKm: initial.radiusKm,
      accentColor: color,
      fillColor: color,
      tilesFailing: t('places.tilesFailing'),
    }),
  )
  const page = useRef<WebPageHandle>(null)
  const [isLoaded, setLoaded] = useState(false)
  const shownPoint = useRef({ lat: initial.lat, lng: initial.lng })

  useEffect(() => {
    if (!isLoaded || (shownPoint.current.lat === lat && shownPoint.current.lng === lng)) return
    shownPoint.current = { lat, lng }
    page.current?.call('showPoint', lat, lng)
  }, [isLoaded, lat, lng])

  useEffect(() => {
    if (isLoaded && radiusKm !== undefined) page.current?.call('setCampaignRadius', radiusKm * 1000)
  }, [isLoaded, radiusKm])

  const onMessage = (text: string) => {
    const message = parseMapMessage(text)
    if (message?.type !== 'selection') return
    shownPoint.current = { lat: message.lat, lng: message.lng }
    onSelect(message.lat, message.lng)
  }

  return (
    <View style={[styles.frame, { backgroundColor: palette.base_300 }, style]}>
      {html && (
        <WebPage ref={page} html={html} onMessage={onMessage} onLoadEnd={() => setLoaded(true)} />
      )}
      {!isLoaded && (
        <ActivityIndicator size="large" color={palette.primary} style={StyleSheet.absoluteFill} />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { minHeight: 280, borderRadius: 16, overflow: 'hidden' },
})
