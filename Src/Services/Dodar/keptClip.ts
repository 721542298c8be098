import { nameOnSide, type Side } from '@/Core/ActiveProfile/actor'
import type { FeelsClipParams } from '@/Core/Navigation/routes'
import { type AnyRecord, isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import { deleteFile, makeLasting } from '@/Platform/files/files'
import type { Visibility } from '@/Services/Posts/sending/newPost'

interface Caption {
  text: string
  visibility?: Visibility
  /** The person has removed their location from the post. */
  isPlaceless?: boolean
}

/**
 * The recordings that the person has neither posted nor discarded, one for each actor, with their
 * captions. They are stored because Android may close the app, or the server end the session, at
 * any time.
 */
const read = (): AnyRecord => readUnsent('clip', ownId())

const keep = (name: string, side: Side, value: object | undefined) =>
  keepUnsent('clip', ownId(), { ...read(), [nameOnSide(name, side)]: value })

export const readKeptClip = (side: Side) =>
  read()[nameOnSide('clip', side)] as FeelsClipParams | undefined

let keeping: object | undefined

onSignOut('clear', () => {
  keeping = undefined
})

/** Stores a clip and moves its file out of the cache. If that fails, returns the clip unchanged. */
export async function keepClip(clip: FeelsClipParams, side: Side): Promise<FeelsClipParams> {
  const own = {}
  keeping = own
  try {
    const former = readKeptClip(side)?.path
    const kept = { ...clip, path: await makeLasting(clip.path, clip.fileName) }
    if (keeping !== own) {
      void deleteFile(kept.path)
      return clip
    }
    keep('clip', side, kept)
    if (former && former !== kept.path) void deleteFile(former)
    return kept
  } catch (error) {
    console.warn('A recording could not be kept', error)
    return clip
  }
}

/** Updates the stored clip, for changes to anything but its file. */
export function changeKeptClip(fields: Partial<FeelsClipParams>, side: Side): void {
  const clip = readKeptClip(side)
  if (clip) keep('clip', side, { ...clip, ...fields })
}

/** Removes a clip from the store, whichever actor it is for. `throwAway` deletes the file too. */
export function forgetKeptClip(path: string, { throwAway = false } = {}): void {
  keeping = undefined
  const others = Object.entries(read()).filter(([, kept]) => !isRecord(kept) || kept.path !== path)
  keepUnsent('clip', ownId(), Object.fromEntries(others))
  if (throwAway) void deleteFile(path)
}

/** What was entered on the caption screen, so that it survives going back to the preview. */
export const readKeptCaption = (side: Side): Caption =>
  (read()[nameOnSide('caption', side)] as Caption | undefined) ?? { text: '' }

export const keepCaption = (caption: Caption, side: Side): void =>
  void keep('caption', side, caption)

export const forgetKeptCaption = (side: Side): void => void keep('caption', side, undefined)
