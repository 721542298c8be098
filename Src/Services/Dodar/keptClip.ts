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
  /** The person has left out where they are. */
  isPlaceless?: boolean
}

/**
 * The recordings that a person has neither posted nor thrown away, one for each side that they act
 * as, with what is said of it: a phone with little memory ends the app at any time, and the server a
 * session.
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

/** Resolves to the clip with its lasting file; to the clip itself on a phone without room. */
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

/** What the person changes about it beside its file. */
export function changeKeptClip(fields: Partial<FeelsClipParams>, side: Side): void {
  const clip = readKeptClip(side)
  if (clip) keep('clip', side, { ...clip, ...fields })
}

/**
 * Once it is handed over for posting, also by who acts as somebody else by then; `throwAway` deletes
 * the file too.
 */
export function forgetKeptClip(path: string, { throwAway = false } = {}): void {
  keeping = undefined
  const others = Object.entries(read()).filter(([, kept]) => !isRecord(kept) || kept.path !== path)
  keepUnsent('clip', ownId(), Object.fromEntries(others))
  if (throwAway) void deleteFile(path)
}

/** What is said of the video in the making, and to whom, also while the person looks at it again. */
export const readKeptCaption = (side: Side): Caption =>
  (read()[nameOnSide('caption', side)] as Caption | undefined) ?? { text: '' }

export const keepCaption = (caption: Caption, side: Side): void =>
  void keep('caption', side, caption)

export const forgetKeptCaption = (side: Side): void => void keep('caption', side, undefined)
