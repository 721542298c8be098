import { settings } from '@/Core/settings'
import { platformTheme } from '@/Platform/look/look'
import { DHAKA } from './appLocation'
import type { AreaConfig, CrosshairConfig, MapServiceUrls } from './pages/mapPage.types'
import { script, style } from './pages/pageCode'

interface AreaMapOptions {
  initialLat: number
  initialLng: number
  /** No circle if absent. */
  radiusKm?: number
  accentColor?: string
  /** By default the accent colour. */
  fillColor?: string
  fillOpacity?: number
  zoom?: number
  /** The message while the map tiles cannot be loaded. */
  tilesFailing?: string
}

const finiteOr = (value: number | undefined, fallback: number): number =>
  typeof value === 'number' && Number.isFinite(value) ? value : fallback

const COLOUR = /^(#[\da-f]{3,8}|[a-z]+|(rgb|hsl)a?\([\d\s.,/%]+\))$/i
const colourOr = (text: string | undefined, fallback: string): string =>
  text && COLOUR.test(text) ? text : fallback

/** The HTML of a page with a map that shows a point, reports taps and may have a circle. */
export function buildLeafletMapHtml(options: AreaMapOptions): string {
  const { radiusKm, tilesFailing = 'Map tiles are retrying. You can still pick a location.' } =
    options
  const accentColor = colourOr(options.accentColor, '#FF4E8C')
  const config: AreaConfig = {
    initialLat: finiteOr(options.initialLat, DHAKA.lat),
    initialLng: finiteOr(options.initialLng, DHAKA.lng),
    radiusMeters: Number.isFinite(radiusKm)
      ? Math.max(1, Math.round((radiusKm as number) * 1000))
      : null,
    accentColor,
    fillColor: colourOr(options.fillColor, accentColor),
    fillOpacity: finiteOr(options.fillOpacity, 0.16),
    zoom: finiteOr(options.zoom, 13),
  }
  const errorStrip = `<p id="strip" role="status" hidden>${escapeHtml(tilesFailing)}</p>`
  return buildPage(`<div id="map"></div>${errorStrip}`, { functionName: 'showArea', config })
}

/** The HTML of a page whose map moves under a fixed pin. It reports the address at the pin. */
export function buildCrosshairHtml(initialLat: number, initialLng: number): string {
  const config: CrosshairConfig = {
    initialLat: finiteOr(initialLat, DHAKA.lat),
    initialLng: finiteOr(initialLng, DHAKA.lng),
  }
  return buildPage('<div id="map"></div><div class="pin"></div>', {
    functionName: 'showCrosshair',
    config,
  })
}

const escapeHtml = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;')

/** JSON that is safe inside a script element: no text in it can end the script. */
const toScriptJson = (value: unknown): string => JSON.stringify(value).replace(/</g, '\\u003c')

function buildPage(
  body: string,
  start: { functionName: string; config: AreaConfig | CrosshairConfig },
) {
  const serviceUrls: MapServiceUrls = {
    cartoTilesUrl: settings.cartoTilesUrl,
    osmTilesUrl: settings.osmTilesUrl,
    geocodingUrl: settings.geocodingUrl,
  }
  return `<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
<style>${style}</style>
</head>
<body${platformTheme().dark ? ' class="dark"' : ''}>
${body}
<script>${script}</script>
<script>addEventListener('load', function () {
  ${start.functionName}(${toScriptJson(start.config)}, ${toScriptJson(serviceUrls)})
})</script>
</body>
</html>`
}
