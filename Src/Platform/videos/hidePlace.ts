import { File } from 'expo-file-system'

/** MP4 files consist of nested boxes. Each starts with its length and its name, four bytes each. */
const HEADER_SIZE = 8
const OUTER_BOXES = ['moov', 'udta']
const LOCATION_BOX = '©xyz'
const FREE_BOX = 'free'

/**
 * Removes the location where a video was filmed. It is overwritten, not cut out: players find each
 * frame by its offset in the file.
 */
export function eraseLocation(url: string): void {
  const file = new File(url).open()
  const eraseLocationBoxes = (start: number, end: number) => {
    for (let boxStart = start; boxStart + HEADER_SIZE <= end; ) {
      file.offset = boxStart
      const header = file.readBytes(HEADER_SIZE)
      const boxEnd = boxStart + new DataView(header.buffer).getUint32(0)
      if (boxEnd < boxStart + HEADER_SIZE || boxEnd > end) return
      const name = String.fromCharCode(...header.subarray(4))
      if (OUTER_BOXES.includes(name)) eraseLocationBoxes(boxStart + HEADER_SIZE, boxEnd)
      if (name === LOCATION_BOX) {
        const blank = new Uint8Array(boxEnd - boxStart - 4)
        blank.set(Array.from(FREE_BOX, (char) => char.charCodeAt(0)))
        file.offset = boxStart + 4
        file.writeBytes(blank)
      }
      boxStart = boxEnd
    }
  }
  try {
    eraseLocationBoxes(0, file.size ?? 0)
  } finally {
    file.close()
  }
}
