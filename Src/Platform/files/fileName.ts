/** Makes a safe file name. A long one loses its beginning, so that the extension stays. */
export function cleanFileName(name: string): string {
  const clean = name.replace(/[^A-Za-z0-9._-]/g, '_').slice(-100)
  return clean === '' || clean === '.' || clean === '..' ? 'file' : clean
}

export function fileNameFromUrl(url: string): string {
  const path = url.split(/[?#]/, 1)[0] ?? ''
  const name = path.slice(path.lastIndexOf('/') + 1)
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}

const RECENT_MS = 60_000

/** Whether a copy was made within the last minute, by the time in its folder's name. */
export const isRecentCopy = (folder = ''): boolean =>
  Math.abs(Date.now() - Number.parseInt(folder, 10)) < RECENT_MS

export function jpegName(name: string): string {
  return `${name.replace(/\.\w+$/, '')}.jpg`
}

/** Turns a bare path, as native packages often return it, into a file URL. */
export function toFileUrl(path: string): string {
  return path.startsWith('/') ? `file://${path}` : path
}
