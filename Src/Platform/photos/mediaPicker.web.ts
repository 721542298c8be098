import { addFile, deleteFile } from '../files/files.web'
import { PlatformError } from '../phone/error'
import { askPermission } from '../phone/permissions'
import { videoFacts } from '../videos/videoFacts'
import type { MediaPicker, PickedMedia, PickOptions } from './mediaPicker.types'
import { pictureSize } from './pictures.web'
import { readableOf } from './readable'

export type { PickedMedia } from './mediaPicker.types'

const ACCEPTED: Record<PickOptions['kinds'], string> = {
  photos: 'image/*',
  videos: 'video/*',
  both: 'image/*,video/*',
}

let giveUp: () => void = () => {}

/**
 * Opens a file dialog. An earlier call that is still waiting returns no files: browsers close its
 * dialog, but report that late or never.
 */
function chooseFiles(accept: string, multiple: boolean, camera = false): Promise<File[]> {
  giveUp()
  return new Promise((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.multiple = multiple
    if (camera) input.setAttribute('capture', 'environment')
    giveUp = () => resolve([])
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = giveUp
    input.click()
  })
}

async function mediaOf(file: File): Promise<PickedMedia> {
  const address = addFile(file, file.name)
  const facts = { address, mimeType: file.type, name: file.name, size: file.size }
  try {
    return file.type.startsWith('video/')
      ? { ...facts, kind: 'video', ...(await factsOfVideo(address)) }
      : { ...facts, kind: 'photo', ...(await photoFacts(address)) }
  } catch (cause) {
    await deleteFile(address)
    throw new PlatformError('failed', `${file.name} could not be opened.`, { cause })
  }
}

async function photoFacts(address: string) {
  const size = await pictureSize(address)
  if (!size) throw new Error('no picture')
  return size
}

async function factsOfVideo(address: string) {
  const facts = await videoFacts(address)
  if (!facts) throw new Error('no video')
  return facts
}

export const pickMedia: MediaPicker['pickMedia'] = async ({ kinds, max = 1, ...news }) => {
  const files = await chooseFiles(ACCEPTED[kinds], max > 1)
  if (!files.length) return null
  return readableOf(files, mediaOf, { max, ...news })
}

export const takePhoto: MediaPicker['takePhoto'] = async () => {
  if ((await askPermission('camera')) !== 'granted') {
    throw new PlatformError('refused', 'The camera may not be used. Allow it in the settings.')
  }
  const [file] = await chooseFiles(ACCEPTED.photos, false, true)
  return file ? mediaOf(file) : null
}

/** Nothing to recover: a file dialog closes with its page. */
export const pickedMeanwhile: MediaPicker['pickedMeanwhile'] = async () => []
