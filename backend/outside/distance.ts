/**
 * Computes the great-circle distance in kilometres between two points in degrees, using the
 * haversine formula on a sphere of 6371 km radius.
 */
type Point = { lat: number; lon: number }

const EARTH_KM = 6371
const radians = (degrees: number): number => (degrees * Math.PI) / 180

export const distanceKm = (a: Point, b: Point): number => {
  const north = Math.sin(radians(b.lat - a.lat) / 2) ** 2
  const east = Math.sin(radians(b.lon - a.lon) / 2) ** 2
  const across = Math.cos(radians(a.lat)) * Math.cos(radians(b.lat)) * east
  return 2 * EARTH_KM * Math.asin(Math.sqrt(north + across))
}
