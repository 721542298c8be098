import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { mmkvGetData, mmkvRemoveItems, mmkvStoreData } from '@/Core/Storage/authStorage'
import { deleteFile, lastingCopy } from '@/Platform/files/files'
import type { Visibility } from '@/Services/Posts/newPost'

/**
 * The recording that a person has neither posted nor thrown away: a phone with little memory ends
 * the app at any time. It goes with the session.
 */
const KEY = 'keptClip'
const CAPTION = 'keptCaption'

export const readKeptClip = (): FeelsClipParams | null => mmkvGetData<FeelsClipParams>(KEY)

export const filesOfKeptClip = (): string[] => {
  const path = readKeptClip()?.path
  return path ? [path] : []
}

let keeping: object | undefined

/** Resolves to the clip with its lasting file; to the clip itself on a phone without room. */
export async function keepClip(clip: FeelsClipParams): Promise<FeelsClipParams> {
  const own = {}
  keeping = own
  try {
    const kept = { ...clip, path: await lastingCopy(clip.path, clip.fileName) }
    if (keeping !== own) {
      void deleteFile(kept.path)
      return clip
    }
    mmkvStoreData(kept, KEY)
    return kept
  } catch (error) {
    console.warn('A recording could not be kept', error)
    return clip
  }
}

/** Once it is handed over for posting; `throwAway` deletes the file too. */
export function forgetKeptClip({ throwAway = false } = {}): void {
  keeping = undefined
  const path = readKeptClip()?.path
  mmkvRemoveItems([KEY, CAPTION])
  if (throwAway && path) void deleteFile(path)
}

interface Caption {
  text: string
  visibility?: Visibility
}

/** What is said of the video in the making, and to whom, also while the person looks at it again. */
export const readKeptCaption = (): Caption => mmkvGetData<Caption>(CAPTION) ?? { text: '' }

export const keepCaption = (caption: Caption): void => mmkvStoreData(caption, CAPTION)

export const forgetKeptCaption = (): void => mmkvRemoveItems([CAPTION])
