import L from 'leaflet'
import type { AreaConfig, PageServices } from './mapPage.types'
import { markerPicture } from './markerPicture'
import { post } from './post'
import { addTiles } from './tiles'

const AROUND_CIRCLE: L.FitBoundsOptions = { padding: [24, 24] }
/** By then the web view has its size, which it may not have had at first. */
const SETTLED_MS = 140

/** A map with a marker that taps move, and a circle around it when there is a radius. */
export function showArea(config: AreaConfig, services: PageServices): void {
  const start = L.latLng(config.initialLat, config.initialLng)
  const map = L.map('map').setView(start, config.zoom)
  map.attributionControl.setPrefix(false)
  map.getContainer().style.minHeight = `${config.minHeight}px`
  const marker = L.marker(start, { icon: markerPicture() }).addTo(map)
  const area = config.radiusMeters === null ? undefined : drawArea(map, start, config)
  const strip = document.getElementById('strip')
  const showStrip = (isShown: boolean) => strip?.toggleAttribute('hidden', !isShown)

  const frame = () => {
    if (area) map.fitBounds(area.circle.getBounds(), AROUND_CIRCLE)
    else map.setView(marker.getLatLng(), map.getZoom(), { animate: false })
  }
  const moveTo = (point: L.LatLng) => {
    marker.setLatLng(point)
    area?.dot.setLatLng(point)
    area?.circle.setLatLng(point)
    frame()
  }

  if (area) frame()
  addTiles(map, services, {
    onService: (provider) => post({ type: 'providerChange', provider }),
    onLoaded: (provider, isEmpty) => {
      if (!isEmpty) showStrip(false)
      post({ type: 'mapReady', provider })
    },
    onTrouble: (isLast) => {
      showStrip(true)
      if (isLast) post({ type: 'tileFallbackExhausted' })
    },
  })

  map.on('click', ({ latlng }) => {
    const point = latlng.wrap()
    moveTo(point)
    post({ type: 'selection', lat: point.lat, lng: point.lng })
  })
  Object.assign(window, {
    setCampaignRadius(meters: number) {
      if (!area || !Number.isFinite(meters)) return
      area.circle.setRadius(meters)
      frame()
    },
    showPoint: (lat: number, lng: number) => moveTo(L.latLng(lat, lng)),
  })

  setTimeout(() => {
    map.invalidateSize()
    frame()
  }, SETTLED_MS)
}

function drawArea(map: L.Map, centre: L.LatLng, config: AreaConfig) {
  const { radiusMeters, accentColor, fillColor, fillOpacity } = config
  const circle = L.circle(centre, {
    radius: radiusMeters ?? 0,
    color: accentColor,
    weight: 2,
    fillColor,
    fillOpacity,
  }).addTo(map)
  const dot = L.circleMarker(centre, {
    radius: 8,
    color: accentColor,
    weight: 3,
    fillColor: '#FFFFFF',
    fillOpacity: 1,
  }).addTo(map)
  return { circle, dot }
}
