export type PermissionKind = 'camera' | 'microphone' | 'location' | 'videos' | 'notices'

/** blocked: Android does not ask again, so the user has to allow it in the phone's settings. */
export type PermissionState = 'granted' | 'refused' | 'blocked'

/** These functions never reject. */
export interface Permissions {
  getPermissionStatus(kind: PermissionKind): Promise<PermissionState>
  /** Asks the user, unless the permission is already granted or blocked. */
  askPermission(kind: PermissionKind): Promise<PermissionState>
}
