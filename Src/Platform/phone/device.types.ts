export interface Device {
  id: string
  /** This and the three fields below are empty if the phone does not report them. */
  brand: string
  model: string
  systemName: string
  systemVersion: string
  apiLevel: number
  /** In density-independent pixels. */
  screenHeight: number
}

/** May reject. A later call may then succeed. */
export type DeviceInfo = () => Promise<Device>
