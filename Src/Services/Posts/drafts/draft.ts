import type { ContestEntryParams } from '@/Core/Navigation/routes'
import type { Id } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import type { BackgroundPostData } from '@/Services/Posts/reading/records'
import type { PostCategoryMetadata, RequestKind } from '@/Services/Posts/reading/requestDetails'
import type { CreatePostPayload, Visibility } from '@/Services/Posts/sending/newPost'
import type { UploadMediaItem } from '@/Services/Uploads/uploadTask.types'

export type DraftKind = 'post' | RequestKind
export type DraftLayout = 'default' | 'classic' | 'modern'

export interface DraftMediaItem extends UploadMediaItem {
  /** File of the reduced copy, which the composer shows and sends. Missing until it is made. */
  small?: string
  /** Taken or decorated in the app, so not in the gallery: a new gallery selection keeps it. */
  isOnlyHere?: boolean
}

export const toDraftItem = ({ address, kind, mimeType, name }: PickedMedia): DraftMediaItem => ({
  address,
  kind,
  mimeType,
  name,
})

/** A post or story that is being written or edited. */
export interface PostDraft {
  kind: DraftKind
  text: string
  photos: DraftMediaItem[]
  /** The photos of the other kinds of post, to show them again if the person switches back. */
  otherPhotos?: Partial<Record<DraftKind, DraftMediaItem[]>>
  /** How many photos were missing when the draft was restored: Android had deleted their files. */
  lostPhotos?: number
  layout: DraftLayout
  /** Missing until the person has chosen. */
  visibility?: Visibility
  colours?: BackgroundPostData
  /** Form values, separate per kind of request: a food offer must not contain a blood group. */
  details: Partial<Record<RequestKind, PostCategoryMetadata>>
  /** The values that were prefilled in `details`: a draft with nothing else counts as empty. */
  begunWith?: Partial<Record<RequestKind, PostCategoryMetadata>>
}

/** Input of a new post's upload task. Has the draft too, to edit the post if the upload fails. */
export interface PostUploadInput extends CreatePostPayload {
  draft: PostDraft
  contest: ContestEntryParams
}

export const EMPTY_DRAFT: PostDraft = {
  kind: 'post',
  text: '',
  photos: [],
  layout: 'default',
  details: {},
}

/** Switches to the photos of another kind of post. The first time, the current ones stay. */
export const photoFieldsFor = (
  { kind: oldKind, photos, otherPhotos = {} }: PostDraft,
  kind: DraftKind,
): Partial<PostDraft> =>
  kind === oldKind
    ? {}
    : { photos: otherPhotos[kind] ?? photos, otherPhotos: { ...otherPhotos, [oldKind]: photos } }

/** Whether a photo is on the server already, and not a file on the phone. */
export const isOnServer = (address: string): boolean => /^https?:/i.test(address)

const hasInput = (details: PostCategoryMetadata, defaults: PostCategoryMetadata = {}) =>
  Object.entries(details).some(
    ([name, value]) => value && value !== defaults[name as keyof PostCategoryMetadata],
  )

export const isEmptyDraft = ({ text, photos, details, begunWith = {} }: PostDraft): boolean =>
  !text.trim() &&
  !photos.length &&
  !Object.entries(details).some(([kind, form]) => hasInput(form, begunWith[kind as RequestKind]))

/** Only ordinary posts without photos have a background colour. */
export const isColoured = ({ kind, photos, colours }: PostDraft): boolean =>
  kind === 'post' && !photos.length && Boolean(colours)

/** The text shown next to the upload's progress. */
export const captionOf = ({ kind, text, details }: PostDraft): string => {
  if (kind === 'post') return text
  const { title, patientName, message } = details[kind] ?? {}
  return title || message || patientName || ''
}

interface DraftTarget {
  visibility: Visibility
  contestId?: Id
  pageId?: Id
}

export function toNewPost(
  draft: PostDraft,
  { visibility, contestId, pageId }: DraftTarget,
): CreatePostPayload {
  const { kind, text, photos, layout, colours } = draft
  const details = kind === 'post' ? undefined : (draft.details[kind] ?? {})
  return {
    text: details ? (details.message ?? '') : text,
    visibility,
    // Layouts differ only if there are several photos.
    layout: layout === 'default' || photos.length < 2 ? undefined : layout,
    colours: isColoured(draft) ? colours : undefined,
    request: kind === 'post' || !details ? undefined : { kind, details },
    contestId,
    pageId,
  }
}

/** The photos to send: a blood request has only one, in its banner. */
export const photosToSend = ({ kind, photos }: PostDraft): DraftMediaItem[] =>
  kind === 'blood' ? photos.slice(0, 1) : photos

export const toUploadItem = ({ small, ...photo }: DraftMediaItem): UploadMediaItem =>
  small ? { ...photo, address: small, isReduced: true } : photo
