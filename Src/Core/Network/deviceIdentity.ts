import { settings } from '@/Core/settings'
import { hmacSha256 } from '@/Platform/phone/crypto'
import { deviceInfo } from '@/Platform/phone/device'
import { toHex } from './bytes'

export type DeviceIdentityHeaders = Record<
  'x-device-id' | 'x-device-name' | 'x-device-timestamp' | 'x-device-signature',
  string
>

/** Reduces a text to ASCII ("é" becomes "e"): phones fail to send headers with other characters. */
export const sanitizeHeaderValue = (text: string, maxLength: number): string =>
  text
    .normalize('NFKD')
    .replaceAll('•', ' - ')
    .replace(/[^ -~]/g, '')
    .replace(/ +/g, ' ')
    .trim()
    .slice(0, maxLength)

async function buildHeaders(): Promise<DeviceIdentityHeaders> {
  const device = await deviceInfo()
  const id = sanitizeHeaderValue(`rn-${device.id}`, 255)
  const brand = sanitizeHeaderValue(device.brand || 'Mobile', 64)
  const model = sanitizeHeaderValue(device.model || 'device', 64)
  const system = sanitizeHeaderValue(device.systemName || 'OS', 32)
  const version = sanitizeHeaderValue(device.systemVersion || '', 32)
  const name = `${brand} ${model} - ${system}${version && ` ${version}`}`
  const timestamp = String(Date.now())
  const key = new TextEncoder().encode(settings.clientPassphrase)
  return {
    'x-device-id': id,
    'x-device-name': sanitizeHeaderValue(name, 120),
    'x-device-timestamp': timestamp,
    'x-device-signature': toHex(hmacSha256(key, `${id}:${timestamp}`)),
  }
}

let headers: Promise<DeviceIdentityHeaders> | undefined

/** The headers that identify this phone. Built once per app start; retried if that failed. */
export function getDeviceIdentityHeaders(): Promise<DeviceIdentityHeaders> {
  headers ??= buildHeaders().catch((failure) => {
    headers = undefined
    throw failure
  })
  return headers
}
