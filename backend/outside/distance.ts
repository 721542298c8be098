type Point = { lat: number; lon: number }

const EARTH_KM = 6371
const radians = (degrees: number): number => (degrees * Math.PI) / 180

export const distanceKm = (one: Point, other: Point): number => {
  const north = Math.sin(radians(other.lat - one.lat) / 2) ** 2
  const east = Math.sin(radians(other.lon - one.lon) / 2) ** 2
  const across = Math.cos(radians(one.lat)) * Math.cos(radians(other.lat)) * east
  return 2 * EARTH_KM * Math.asin(Math.sqrt(north + across))
}
