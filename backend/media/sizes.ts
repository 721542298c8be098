/**
 * Finds the pixel size of an image or video from its raw bytes, without decoding it.
 * `readPixelSize` tells the format by its signature; PNG and GIF have the size at fixed offsets,
 * while the other formats have a reader of their own.
 */
export type Size = { width: number; height: number }

const jpegSize = (file: Buffer): Size | undefined => {
  let offset = 2
  while (offset + 9 < file.length && file[offset] === 0xff) {
    const marker = file[offset + 1] ?? 0
    // Markers C0 to CF start a frame, which holds the size, except these three: C4, C8 and CC.
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)
    if (isFrame)
      return { height: file.readUInt16BE(offset + 5), width: file.readUInt16BE(offset + 7) }
    // The segment length counts its own two bytes but not the marker's two: a length of 16 moves
    // on by 18.
    offset += 2 + file.readUInt16BE(offset + 2)
  }
  return undefined
}

/** Reads the size at the end of a track's header (`tkhd`). Sound tracks have zeros there. */
const videoSize = (file: Buffer): Size | undefined => {
  for (let offset = file.indexOf('tkhd'); offset >= 4; offset = file.indexOf('tkhd', offset + 4)) {
    // The box begins with its length, four bytes before the name. With `tkhd` at 200 and a length
    // of 92, it ends at 196 + 92 = 288.
    const end = offset - 4 + file.readUInt32BE(offset - 4)
    if (end > file.length || end < offset + 12) continue
    // Both are 16.16 fixed-point numbers, of which only the whole part is read.
    const [width, height] = [file.readUInt16BE(end - 8), file.readUInt16BE(end - 4)]
    if (width && height) return { width, height }
  }
  return undefined
}

const webpSize = (file: Buffer): Size | undefined => {
  const kind = file.toString('latin1', 12, 16)
  if (kind === 'VP8X')
    return { width: file.readUIntLE(24, 3) + 1, height: file.readUIntLE(27, 3) + 1 }
  if (kind === 'VP8 ')
    return { width: file.readUInt16LE(26) & 0x3fff, height: file.readUInt16LE(28) & 0x3fff }
  if (kind !== 'VP8L') return undefined
  // Width and height are packed in 14 bits each, stored less one: 1080 is kept as 1079.
  const bits = file.readUInt32LE(21)
  return { width: (bits & 0x3fff) + 1, height: ((bits >> 14) & 0x3fff) + 1 }
}

/** The size of an image or video in pixels, read from its headers; undefined if not found there. */
export const readPixelSize = (file: Buffer): Size | undefined => {
  // The WebP reader goes up to byte 29, and reading past the end of a buffer throws.
  if (file.length < 30) return undefined
  if (file.readUInt16BE(0) === 0xffd8) return jpegSize(file)
  if (file.toString('latin1', 1, 4) === 'PNG')
    return { width: file.readUInt32BE(16), height: file.readUInt32BE(20) }
  if (file.toString('latin1', 0, 3) === 'GIF')
    return { width: file.readUInt16LE(6), height: file.readUInt16LE(8) }
  if (file.toString('latin1', 8, 12) === 'WEBP') return webpSize(file)
  return file.toString('latin1', 4, 8) === 'ftyp' ? videoSize(file) : undefined
}
