import L from 'leaflet'

/** `onSized` comes once the map has a size: the page may load before it has a place on the screen. */
export function openMap(centre: L.LatLng, zoom: number, onSized?: () => void): L.Map {
  const map = L.map('map', { trackResize: false }).setView(centre, zoom)
  map.attributionControl.setPrefix(false)
  let isSized = false
  const fit = () => {
    map.invalidateSize()
    if (isSized || map.getSize().x === 0) return
    isSized = true
    onSized?.()
  }
  if (typeof ResizeObserver !== 'undefined') {
    new ResizeObserver(fit).observe(map.getContainer())
  } else {
    // In the web view of an old phone the map fills the whole page.
    requestAnimationFrame(fit)
    window.addEventListener('resize', fit)
  }
  return map
}
