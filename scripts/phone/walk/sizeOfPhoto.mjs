import { readFileSync } from 'node:fs'

/** Reads the width and height of a JPEG from its header. */
export function sizeOfPhoto(file) {
  const bytes = readFileSync(file)
  for (let at = 2; at < bytes.length; at += 2 + bytes.readUInt16BE(at + 2)) {
    // The size follows a marker from C0 to CF, except for three with another meaning.
    const mark = bytes[at + 1]
    if (mark < 0xc0 || mark > 0xcf || [0xc4, 0xc8, 0xcc].includes(mark)) continue
    return { width: bytes.readUInt16BE(at + 7), height: bytes.readUInt16BE(at + 5) }
  }
  throw new Error(`${file} is no JPEG.`)
}
