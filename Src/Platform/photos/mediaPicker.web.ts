import { deleteFile, saveBlob } from '../files/files.web'
import { PlatformError } from '../phone/error'
import { askPermission } from '../phone/permissions'
import { readVideoInfo } from '../videos/videoFacts'
import type { MediaPicker, PickedMedia, PickOptions } from './mediaPicker.types'
import { pictureSize } from './pictures.web'
import { readPickedFiles } from './readable'

export type { PickedMedia } from './mediaPicker.types'

const ACCEPTED: Record<PickOptions['kinds'], string> = {
  photos: 'image/*',
  videos: 'video/*',
  both: 'image/*,video/*',
}

let cancelPrevious: () => void = () => {}

/**
 * Opens a file dialog. An earlier call that is still waiting returns no files: browsers close its
 * dialog, but report that late or never.
 */
function chooseFiles(accept: string, multiple: boolean, usesCamera = false): Promise<File[]> {
  cancelPrevious()
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.multiple = multiple
    if (usesCamera) input.setAttribute('capture', 'environment')
    cancelPrevious = () => resolve([])
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = cancelPrevious
    input.click()
  })
}

async function importFile(file: File): Promise<PickedMedia> {
  const url = saveBlob(file, file.name)
  const info = { address: url, mimeType: file.type, name: file.name, size: file.size }
  try {
    return file.type.startsWith('video/')
      ? { ...info, kind: 'video', ...(await requireVideoInfo(url)) }
      : { ...info, kind: 'photo', ...(await requirePhotoSize(url)) }
  } catch (cause) {
    await deleteFile(url)
    throw new PlatformError('failed', `${file.name} could not be opened.`, { cause })
  }
}

async function requirePhotoSize(url: string) {
  const size = await pictureSize(url)
  if (!size) throw new Error('no picture')
  return size
}

async function requireVideoInfo(url: string) {
  const info = await readVideoInfo(url)
  if (!info) throw new Error('no video')
  return info
}

export const pickMedia: MediaPicker['pickMedia'] = async ({ kinds, max = 1, ...callbacks }) => {
  const files = await chooseFiles(ACCEPTED[kinds], max > 1)
  if (!files.length) return null
  return readPickedFiles(files, importFile, { max, ...callbacks })
}

export const takePhoto: MediaPicker['takePhoto'] = async () => {
  if ((await askPermission('camera')) !== 'granted') {
    throw new PlatformError('refused', 'The camera may not be used. Allow it in the settings.')
  }
  const [file] = await chooseFiles(ACCEPTED.photos, false, true)
  return file ? importFile(file) : null
}

/** Nothing to recover: a file dialog closes with its page. */
export const recoverPickedMedia: MediaPicker['recoverPickedMedia'] = async () => []
