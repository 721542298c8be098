/** The initial state of an area page. All values are checked, so they are safe inside a script. */
export interface AreaConfig {
  initialLat: number
  initialLng: number
  /** `null`: no circle. */
  radiusMeters: number | null
  accentColor: string
  fillColor: string
  fillOpacity: number
  zoom: number
}

export interface CrosshairConfig {
  initialLat: number
  initialLng: number
}

/** The URLs of the external services that the pages use. */
export interface MapServiceUrls {
  cartoTilesUrl: string
  osmTilesUrl: string
  geocodingUrl: string
}

export type TileServiceName = 'cartoLight' | 'cartoVoyager' | 'osm'

/** The messages from a map page to the app, sent as JSON. */
export type MapPageMessage =
  | { type: 'providerChange' | 'mapReady'; provider: TileServiceName }
  | { type: 'selection'; lat: number; lng: number }
  | { type: 'tileFallbackExhausted' }
  | { type: 'addressUpdate'; address: string }
  | { type: 'error'; error: string }
  | { type: 'confirm'; latitude: number; longitude: number; address: string }
