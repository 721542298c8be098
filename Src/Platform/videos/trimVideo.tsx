import VideoTrim, { closeEditor, type Spec, showEditor } from 'react-native-video-trim'
import { onCloseDialogs } from '../dialogs/closing'
import { toFileUrl } from '../files/fileName'
import { copyToCache, deleteFile } from '../files/files'
import { moveToCache } from '../files/moveToCache'
import { platformTheme } from '../look/look'
import { PlatformError } from '../phone/error'
import type { TrimmedVideoFile, TrimVideo } from './trimVideo.types'

export type { TrimmedVideoFile as TrimmedVideo, TrimOptions } from './trimVideo.types'

let isOpen = false

export const trimVideo: TrimVideo = async (url, options) => {
  // The package silently ignores another call while its editor is open.
  if (isOpen) throw new PlatformError('busy', 'Another video is being cut.')
  isOpen = true
  let isCancelled = false
  const unsubscribe = onCloseDialogs(() => {
    isCancelled = true
    closeEditor()
  })
  let copy: string | undefined
  try {
    // The package opens only "file:" URLs.
    if (!url.startsWith('file:')) copy = await copyToCache(url, 'video.mp4')
    const trimmed = isCancelled ? null : await openEditor(copy ?? url, options)
    if (!trimmed) return null
    // Move the file: the package never deletes it, and may reuse its name within the same second.
    return { ...trimmed, address: await moveToCache(toFileUrl(trimmed.address), 'video.mp4') }
  } catch (cause) {
    throw new PlatformError('failed', 'The video could not be cut.', { cause })
  } finally {
    unsubscribe()
    isOpen = false
    if (copy) void deleteFile(copy)
  }
}

/** Opens the editor. Its first event decides the result; later ones are ignored. */
function openEditor(
  url: string,
  { title, minSec, maxSec, done }: Parameters<TrimVideo>[1],
): Promise<TrimmedVideoFile | null> {
  const events = VideoTrim as Spec
  const { dark, words } = platformTheme()
  const subscriptions: { remove(): void }[] = []
  return new Promise<TrimmedVideoFile | null>((resolve, reject) => {
    const onCancel = () => {
      closeEditor()
      resolve(null)
    }
    subscriptions.push(
      events.onFinishTrimming(({ outputPath, startTime, endTime }) =>
        resolve({ address: outputPath, durationSec: (endTime - startTime) / 1000 }),
      ),
      events.onCancel(onCancel),
      events.onCancelTrimming(onCancel),
      // Android may close the editor, too, for example if it needs the memory.
      events.onHide(() => resolve(null)),
      events.onError(({ message }) => {
        closeEditor()
        reject(new Error(message))
      }),
    )
    showEditor(url, {
      headerText: title,
      minDuration: minSec * 1000,
      maxDuration: maxSec * 1000,
      saveButtonText: done ?? words.done,
      cancelButtonText: words.cancel,
      // Android uses this name, which is missing in the package's types.
      ...{ cancelTrimmingText: words.cancel },
      trimmingText: title,
      // Otherwise it cuts only at keyframes, which may be seconds away.
      enablePreciseTrimming: true,
      enableEditTools: false,
      enableCancelDialog: false,
      enableSaveDialog: false,
      enableCancelTrimmingDialog: false,
      alertOnFailToLoad: false,
      theme: dark ? 'dark' : 'light',
    })
  }).finally(() => {
    for (const subscription of subscriptions) subscription.remove()
  })
}
