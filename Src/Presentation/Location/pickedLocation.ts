export interface PickedLocation {
  address: string
  latitude: number
  longitude: number
}
