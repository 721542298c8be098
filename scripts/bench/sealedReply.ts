import { decryptV2Payload } from '@/Core/Network/envelope'
import { encrypt, responseKeyId } from '../../backend/frame/encryption'

/**
 * Prints how many milliseconds the app takes to decrypt a response of 53 KB: the median of 21
 * runs.
 */
const passphrase = process.env.EXPO_PUBLIC_SERVER_PASSPHRASE ?? ''
const posts = Array.from({ length: 60 }, (_, id) => ({
  id,
  content: 'রিকশা, rain and tea. '.repeat(28),
}))
const response = { encrypted: true, ...encrypt(JSON.stringify(posts), responseKeyId, passphrase) }

async function measure() {
  const times: number[] = []
  while (times.length < 21) {
    const start = performance.now()
    await decryptV2Payload(response)
    times.push(performance.now() - start)
  }
  console.log(times.sort((a, b) => a - b)[10])
}
measure()
