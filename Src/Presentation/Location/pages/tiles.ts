import L from 'leaflet'
import type { PageServices, TileServiceName } from './mapPage.types'

interface TileService {
  name: TileServiceName
  address: string
  maxZoom: number
  attribution: string
}

const OSM = '&copy; OpenStreetMap contributors'

/** The map tile services, in the order in which they are tried. */
const servicesAt = ({ cartoTilesUrl, osmTilesUrl }: PageServices): TileService[] => [
  {
    name: 'cartoLight',
    address: `${cartoTilesUrl}/light_all/{z}/{x}/{y}{r}.png`,
    maxZoom: 20,
    attribution: `${OSM} &copy; CARTO`,
  },
  {
    name: 'cartoVoyager',
    address: `${cartoTilesUrl}/rastertiles/voyager/{z}/{x}/{y}{r}.png`,
    maxZoom: 20,
    attribution: `${OSM} &copy; CARTO`,
  },
  { name: 'osm', address: `${osmTilesUrl}/{z}/{x}/{y}.png`, maxZoom: 19, attribution: OSM },
]

const FAILURES_TO_SWITCH = 2
const FAILURES_TO_GIVE_UP = 4
const RETRY_MS = 5000

interface TileEvents {
  onService?(name: TileServiceName): void
  /** All visible tiles have loaded or failed; `isEmpty`: no new tile has loaded. */
  onLoaded?(name: TileServiceName, isEmpty: boolean): void
  /** Several tiles have failed: the next service takes over or, if `isLast`, there is none left. */
  onTrouble?(isLast: boolean): void
}

/** Renders the map tiles. If a service fails, the next one takes over for good. */
export function addTiles(map: L.Map, at: PageServices, events: TileEvents = {}): void {
  const services = servicesAt(at)

  const attach = (index: number) => {
    const service = services[index]
    if (!service) return
    const { name, address, maxZoom, attribution } = service
    const isLast = index === services.length - 1
    const layer = L.tileLayer(address, { maxZoom, attribution, subdomains: 'abcd' })
    let failures = 0
    let hasTiles = false
    let retry: ReturnType<typeof setTimeout> | undefined

    layer.on('tileload', () => {
      hasTiles = true
    })
    layer.on('load', () => {
      events.onLoaded?.(name, !hasTiles)
      clearTimeout(retry)
      // Without a network all services fail: retry until tiles load again.
      if (!hasTiles) retry = setTimeout(() => layer.redraw(), RETRY_MS)
      hasTiles = false
    })
    layer.on('tileerror', () => {
      failures += 1
      if (!isLast && failures >= FAILURES_TO_SWITCH) {
        events.onTrouble?.(false)
        clearTimeout(retry)
        layer.remove()
        attach(index + 1)
      } else if (isLast && failures >= FAILURES_TO_GIVE_UP) {
        events.onTrouble?.(true)
      }
    })
    layer.addTo(map)
    events.onService?.(name)
  }

  attach(0)
}
