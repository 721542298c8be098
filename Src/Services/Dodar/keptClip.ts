import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { ownId } from '@/Core/Session/ownId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import { deleteFile, makeLasting } from '@/Platform/files/files'
import type { Visibility } from '@/Services/Posts/newPost'

interface Caption {
  text: string
  visibility?: Visibility
}

/**
 * The recording that a person has neither posted nor thrown away: a phone with little memory ends
 * the app at any time, and the server a session.
 */
interface Kept {
  clip?: FeelsClipParams
  caption?: Caption
}

const read = (): Kept => readUnsent('clip', ownId())
const keep = (part: Kept) => keepUnsent('clip', ownId(), { ...read(), ...part })

export const readKeptClip = (): FeelsClipParams | undefined => read().clip

let keeping: object | undefined

onSignOut('clear', () => {
  keeping = undefined
})

/** Resolves to the clip with its lasting file; to the clip itself on a phone without room. */
export async function keepClip(clip: FeelsClipParams): Promise<FeelsClipParams> {
  const own = {}
  keeping = own
  try {
    const former = readKeptClip()?.path
    const kept = { ...clip, path: await makeLasting(clip.path, clip.fileName) }
    if (keeping !== own) {
      void deleteFile(kept.path)
      return clip
    }
    keep({ clip: kept })
    if (former && former !== kept.path) void deleteFile(former)
    return kept
  } catch (error) {
    console.warn('A recording could not be kept', error)
    return clip
  }
}

/** What the person changes about it beside its file. */
export function changeKeptClip(fields: Partial<FeelsClipParams>): void {
  const clip = readKeptClip()
  if (clip) keep({ clip: { ...clip, ...fields } })
}

/** Once it is handed over for posting; `throwAway` deletes the file too. */
export function forgetKeptClip({ throwAway = false } = {}): void {
  keeping = undefined
  const path = readKeptClip()?.path
  keepUnsent('clip', ownId(), {})
  if (throwAway && path) void deleteFile(path)
}

/** What is said of the video in the making, and to whom, also while the person looks at it again. */
export const readKeptCaption = (): Caption => read().caption ?? { text: '' }

export const keepCaption = (caption: Caption): void => void keep({ caption })

export const forgetKeptCaption = (): void => void keep({ caption: undefined })
