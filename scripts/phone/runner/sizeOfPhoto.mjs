import { readFileSync } from 'node:fs'

/** Reads the width and height of a JPEG from its header. */
export function sizeOfPhoto(file) {
  const bytes = readFileSync(file)
  for (let offset = 2; offset < bytes.length; offset += 2 + bytes.readUInt16BE(offset + 2)) {
    // The size follows a marker from C0 to CF, except for three with another meaning.
    const marker = bytes[offset + 1]
    if (marker < 0xc0 || marker > 0xcf || [0xc4, 0xc8, 0xcc].includes(marker)) continue
    return { width: bytes.readUInt16BE(offset + 7), height: bytes.readUInt16BE(offset + 5) }
  }
  throw new Error(`${file} is no JPEG.`)
}
