/** A place that a person chose on a map. */
export interface PickedLocation {
  address: string
  latitude: number
  longitude: number
}
