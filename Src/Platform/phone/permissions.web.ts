import type { PermissionKind, PermissionState, Permissions } from './permissions.types'
import { addToPhone } from './phone'

export type { PermissionKind, PermissionState } from './permissions.types'

const ANSWERS = 'tarnivel-permissions'

function answers(): Partial<Record<PermissionKind, PermissionState>> {
  return JSON.parse(sessionStorage.getItem(ANSWERS) ?? '{}')
}

addToPhone({
  permission(kind, answer) {
    sessionStorage.setItem(ANSWERS, JSON.stringify({ ...answers(), [kind]: answer }))
  },
})

const browserNames = {
  camera: 'camera',
  microphone: 'microphone',
  location: 'geolocation',
} as const

type AskedKind = keyof typeof browserNames

function isAsked(kind: PermissionKind): kind is AskedKind {
  return kind in browserNames
}

async function browserState(kind: AskedKind): Promise<'granted' | 'denied' | 'prompt'> {
  try {
    const name = browserNames[kind] as PermissionName
    return (await navigator.permissions.query({ name })).state
  } catch {
    return 'prompt'
  }
}

export const permission: Permissions['permission'] = async (kind) => {
  const answer = answers()[kind]
  if (answer) return answer
  // The page simulates the phone's videos and notifications, so these need no permission.
  if (!isAsked(kind)) return 'granted'
  const state = await browserState(kind)
  return state === 'denied' ? 'blocked' : state === 'granted' ? 'granted' : 'refused'
}

export const askPermission: Permissions['askPermission'] = async (kind) => {
  const before = await permission(kind)
  if (before !== 'refused' || answers()[kind] || !isAsked(kind)) return before
  await (kind === 'location' ? askForPlace() : askForStream(kind))
  return permission(kind)
}

function askForPlace(): Promise<void> {
  return new Promise((resolve) => {
    navigator.geolocation.getCurrentPosition(
      () => resolve(),
      () => resolve(),
      { maximumAge: Number.POSITIVE_INFINITY, timeout: 20_000 },
    )
  })
}

async function askForStream(kind: 'camera' | 'microphone'): Promise<void> {
  try {
    const wanted = kind === 'camera' ? { video: true } : { audio: true }
    const stream = await navigator.mediaDevices.getUserMedia(wanted)
    for (const track of stream.getTracks()) track.stop()
  } catch {
    // Refused, or no such device: `askPermission` then reads the permission's state itself.
  }
}
