export type PermissionKind = 'camera' | 'microphone' | 'location' | 'videos' | 'notices'

/** blocked: only the settings page of the phone helps. */
export type PermissionState = 'granted' | 'refused' | 'blocked'

/** Neither fails. */
export interface Permissions {
  permission(kind: PermissionKind): Promise<PermissionState>
  /** Asks the person when the system still lets us. */
  askPermission(kind: PermissionKind): Promise<PermissionState>
}
