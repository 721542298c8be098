/** What an area page starts with. Everything in it is fit to enter a script. */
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

/** Where the pages' outside services are. */
export interface PageServices {
  cartoTilesUrl: string
  osmTilesUrl: string
  geocodingUrl: string
}

export type TileServiceName = 'cartoLight' | 'cartoVoyager' | 'osm'

/** What a page tells the app, as JSON text. */
export type MapPageMessage =
  | { type: 'providerChange' | 'mapReady'; provider: TileServiceName }
  | { type: 'selection'; lat: number; lng: number }
  | { type: 'tileFallbackExhausted' }
  | { type: 'addressUpdate'; address: string }
  | { type: 'error'; error: string }
  | { type: 'confirm'; latitude: number; longitude: number; address: string }
