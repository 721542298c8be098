import L from 'leaflet'
import type { AreaConfig, MapServiceUrls } from './mapPage.types'
import { openMap } from './openMap'
import { sendToApp } from './sendToApp'
import { addTiles } from './tiles'

const CIRCLE_PADDING: L.FitBoundsOptions = { padding: [24, 24] }

/** The map sets a CSS transform on the outer element, so the pin is rotated in an inner one. */
const PIN = L.divIcon({ html: '<div class="pin"></div>', className: '', iconSize: [0, 0] })

/** A map with a marker that moves to each tap, and a circle around it if a radius is given. */
export function showArea(config: AreaConfig, serviceUrls: MapServiceUrls): void {
  const start = L.latLng(config.initialLat, config.initialLng)
  const map = openMap(start, config.zoom, () => updateView())
  const marker = L.marker(start, { icon: PIN }).addTo(map)
  const area = config.radiusMeters === null ? undefined : drawArea(map, start, config)
  const errorStrip = document.getElementById('strip')
  const showErrorStrip = (isShown: boolean) => {
    if (errorStrip) errorStrip.hidden = !isShown
  }

  const updateView = () => {
    if (map.getSize().x === 0) return
    if (area) map.fitBounds(area.circle.getBounds(), CIRCLE_PADDING)
    else map.setView(marker.getLatLng(), map.getZoom(), { animate: false })
  }
  const moveTo = (point: L.LatLng) => {
    marker.setLatLng(point)
    area?.dot.setLatLng(point)
    area?.circle.setLatLng(point)
    updateView()
  }

  addTiles(map, serviceUrls, {
    onService: (provider) => sendToApp({ type: 'providerChange', provider }),
    onLoaded: (provider, isEmpty) => {
      if (!isEmpty) showErrorStrip(false)
      sendToApp({ type: 'mapReady', provider })
    },
    onFailure: (isLast) => {
      showErrorStrip(true)
      if (isLast) sendToApp({ type: 'tileFallbackExhausted' })
    },
  })

  map.on('click', ({ latlng }) => {
    const point = latlng.wrap()
    moveTo(point)
    sendToApp({ type: 'selection', lat: point.lat, lng: point.lng })
  })
  Object.assign(window, {
    setCampaignRadius(meters: number) {
      if (!area || !Number.isFinite(meters)) return
      area.circle.setRadius(meters)
      updateView()
    },
    showPoint: (lat: number, lng: number) => moveTo(L.latLng(lat, lng)),
  })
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
