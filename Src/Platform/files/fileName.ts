/** Makes a safe file name. A long one loses its beginning, so that the extension stays. */
export function cleanFileName(name: string): string {
  const clean = name.replace(/[^A-Za-z0-9._-]/g, '_').slice(-100)
  return clean === '' || clean === '.' || clean === '..' ? 'file' : clean
}

export function nameInAddress(address: string): string {
  const path = address.split(/[?#]/, 1)[0] ?? ''
  const name = path.slice(path.lastIndexOf('/') + 1)
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}

const JUST_MS = 60_000

/** Whether a copy was made within the last minute, by the time in its folder's name. */
export const isJustMade = (folder = ''): boolean =>
  Math.abs(Date.now() - Number.parseInt(folder, 10)) < JUST_MS

export function jpegName(name: string): string {
  return `${name.replace(/\.\w+$/, '')}.jpg`
}

/** Turns a bare path, as native packages often return it, into a file URL. */
export function fileAddress(path: string): string {
  return path.startsWith('/') ? `file://${path}` : path
}
