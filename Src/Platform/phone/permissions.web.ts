import type { PermissionKind, PermissionState, Permissions } from './permissions.types'
import { addToPhone } from './phone'

export type { PermissionKind, PermissionState } from './permissions.types'

const STORAGE_KEY = 'tarnivel-permissions'

function readSimulated(): Partial<Record<PermissionKind, PermissionState>> {
  return JSON.parse(sessionStorage.getItem(STORAGE_KEY) ?? '{}')
}

addToPhone({
  permission(kind, answer) {
    sessionStorage.setItem(STORAGE_KEY, JSON.stringify({ ...readSimulated(), [kind]: answer }))
  },
})

const browserNames = {
  camera: 'camera',
  microphone: 'microphone',
  location: 'geolocation',
} as const

type BrowserKind = keyof typeof browserNames

function isBrowserKind(kind: PermissionKind): kind is BrowserKind {
  return kind in browserNames
}

async function browserState(kind: BrowserKind): Promise<'granted' | 'denied' | 'prompt'> {
  try {
    const name = browserNames[kind] as PermissionName
    return (await navigator.permissions.query({ name })).state
  } catch {
    return 'prompt'
  }
}

export const getPermissionStatus: Permissions['getPermissionStatus'] = async (kind) => {
  const simulated = readSimulated()[kind]
  if (simulated) return simulated
  // The page simulates the phone's videos and notifications, so these need no permission.
  if (!isBrowserKind(kind)) return 'granted'
  const state = await browserState(kind)
  return state === 'denied' ? 'blocked' : state === 'granted' ? 'granted' : 'refused'
}

export const askPermission: Permissions['askPermission'] = async (kind) => {
  const current = await getPermissionStatus(kind)
  if (current !== 'refused' || readSimulated()[kind] || !isBrowserKind(kind)) return current
  await (kind === 'location' ? requestLocation() : requestStream(kind))
  return getPermissionStatus(kind)
}

function requestLocation(): Promise<void> {
  return new Promise((resolve) => {
    navigator.geolocation.getCurrentPosition(
      () => resolve(),
      () => resolve(),
      { maximumAge: Number.POSITIVE_INFINITY, timeout: 20_000 },
    )
  })
}

async function requestStream(kind: 'camera' | 'microphone'): Promise<void> {
  try {
    const constraints = kind === 'camera' ? { video: true } : { audio: true }
    const stream = await navigator.mediaDevices.getUserMedia(constraints)
    for (const track of stream.getTracks()) track.stop()
  } catch {
    // Refused, or no such device: `askPermission` then reads the permission's state itself.
  }
}
