import L from 'leaflet'

/** `onSized` is called once the map has a size: the page may load before it is laid out. */
export function openMap(centre: L.LatLng, zoom: number, onSized?: () => void): L.Map {
  const map = L.map('map', { trackResize: false }).setView(centre, zoom)
  map.attributionControl.setPrefix(false)
  let isSized = false
  const updateSize = () => {
    map.invalidateSize()
    if (isSized || map.getSize().x === 0) return
    isSized = true
    onSized?.()
  }
  if (typeof ResizeObserver !== 'undefined') {
    new ResizeObserver(updateSize).observe(map.getContainer())
  } else {
    // Old web views lack `ResizeObserver`. The map fills the window, so follow the window's size.
    requestAnimationFrame(updateSize)
    window.addEventListener('resize', updateSize)
  }
  return map
}
