import { isRecord } from '@/Core/records'
import type { MapPageMessage } from './pages/mapPage.types'

/** Parses a message from a map page; `undefined` if it is malformed. */
export function parseMapMessage(text: string): MapPageMessage | undefined {
  try {
    const message: unknown = JSON.parse(text)
    if (isRecord(message) && readPoint(message).every(Number.isFinite)) {
      return message as MapPageMessage
    }
  } catch (error) {
    console.warn('WebView bridge error:', error)
  }
}

function readPoint(message: Record<string, unknown>): unknown[] {
  if (message.type === 'selection') return [message.lat, message.lng]
  if (message.type === 'confirm') return [message.latitude, message.longitude]
  return []
}
