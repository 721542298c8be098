import { readFileSync } from 'node:fs'

/** The width and height that a JPEG says it has. */
export function sizeOfPhoto(file) {
  const bytes = readFileSync(file)
  for (let at = 2; at < bytes.length; at += 2 + bytes.readUInt16BE(at + 2)) {
    // Frames begin with one of these marks, except for three that mean something else.
    const mark = bytes[at + 1]
    if (mark < 0xc0 || mark > 0xcf || [0xc4, 0xc8, 0xcc].includes(mark)) continue
    return { width: bytes.readUInt16BE(at + 7), height: bytes.readUInt16BE(at + 5) }
  }
  throw new Error(`${file} is no JPEG.`)
}
