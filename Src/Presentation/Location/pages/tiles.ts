import L from 'leaflet'
import type { MapServiceUrls, TileServiceName } from './mapPage.types'

interface TileService {
  name: TileServiceName
  url: string
  maxZoom: number
  attribution: string
}

const OSM_ATTRIBUTION = '&copy; OpenStreetMap contributors'

/** The map tile services, in the order in which they are tried. */
const listServices = ({ cartoTilesUrl, osmTilesUrl }: MapServiceUrls): TileService[] => [
  {
    name: 'cartoLight',
    url: `${cartoTilesUrl}/light_all/{z}/{x}/{y}{r}.png`,
    maxZoom: 20,
    attribution: `${OSM_ATTRIBUTION} &copy; CARTO`,
  },
  {
    name: 'cartoVoyager',
    url: `${cartoTilesUrl}/rastertiles/voyager/{z}/{x}/{y}{r}.png`,
    maxZoom: 20,
    attribution: `${OSM_ATTRIBUTION} &copy; CARTO`,
  },
  { name: 'osm', url: `${osmTilesUrl}/{z}/{x}/{y}.png`, maxZoom: 19, attribution: OSM_ATTRIBUTION },
]

const FAILURES_TO_SWITCH = 2
const FAILURES_TO_GIVE_UP = 4
const RETRY_MS = 5000

interface TileEvents {
  onService?(name: TileServiceName): void
  /** All visible tiles have loaded or failed; `isEmpty`: no new tile has loaded. */
  onLoaded?(name: TileServiceName, isEmpty: boolean): void
  /** Several tiles have failed: the next service takes over or, if `isLast`, there is none left. */
  onFailure?(isLast: boolean): void
}

/** Renders the map tiles. If a service fails, the next one takes over for good. */
export function addTiles(map: L.Map, serviceUrls: MapServiceUrls, events: TileEvents = {}): void {
  const services = listServices(serviceUrls)

  // `onLoaded` gets whether no new tile has loaded, `onFailure` whether no further service is left.
  const addLayer = (index: number) => {
    const service = services[index]
    if (!service) return
    const { name, url, maxZoom, attribution } = service
    const isLast = index === services.length - 1
    const layer = L.tileLayer(url, { maxZoom, attribution, subdomains: 'abcd' })
    let failureCount = 0
    let hasNewTiles = false
    let retryTimer: ReturnType<typeof setTimeout> | undefined

    layer.on('tileload', () => {
      hasNewTiles = true
    })
    layer.on('load', () => {
      events.onLoaded?.(name, !hasNewTiles)
      clearTimeout(retryTimer)
      // Without a network all services fail: retry until tiles load again.
      if (!hasNewTiles) retryTimer = setTimeout(() => layer.redraw(), RETRY_MS)
      hasNewTiles = false
    })
    layer.on('tileerror', () => {
      failureCount += 1
      if (!isLast && failureCount >= FAILURES_TO_SWITCH) {
        events.onFailure?.(false)
        clearTimeout(retryTimer)
        layer.remove()
        addLayer(index + 1)
      } else if (isLast && failureCount >= FAILURES_TO_GIVE_UP) {
        events.onFailure?.(true)
      }
    })
    layer.addTo(map)
    events.onService?.(name)
  }

  addLayer(0)
}
