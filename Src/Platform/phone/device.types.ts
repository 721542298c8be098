export interface Device {
  id: string
  /** Here and below: empty when the phone does not say. */
  brand: string
  model: string
  systemName: string
  systemVersion: string
  apiLevel: number
  /** In points. */
  screenHeight: number
}

/** May fail; ask again next time. */
export type DeviceInfo = () => Promise<Device>
