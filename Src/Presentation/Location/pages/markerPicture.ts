import L from 'leaflet'
import picture from 'leaflet/dist/images/marker-icon.png'
import sharpPicture from 'leaflet/dist/images/marker-icon-2x.png'
import shadow from 'leaflet/dist/images/marker-shadow.png'

/** The library looks for its pictures beside its style file, which a page of one text has not. */
export const markerPicture = (): L.Icon =>
  L.icon({
    iconUrl: picture,
    iconRetinaUrl: sharpPicture,
    shadowUrl: shadow,
    iconSize: [25, 41],
    iconAnchor: [12, 41],
    shadowSize: [41, 41],
  })
