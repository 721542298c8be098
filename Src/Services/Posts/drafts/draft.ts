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
  /** A reduced copy: what the composer shows and sends. None until it is made. */
  small?: string
  /** Taken or decorated in the app: the gallery has no other. */
  isOnlyHere?: boolean
}

export const draftItem = ({ address, kind, mimeType, name }: PickedMedia): DraftMediaItem => ({
  address,
  kind,
  mimeType,
  name,
})

/** A post that is being written. */
export interface PostDraft {
  kind: DraftKind
  text: string
  photos: DraftMediaItem[]
  /** Those of the other kinds, while they are not shown. */
  otherPhotos?: Partial<Record<DraftKind, DraftMediaItem[]>>
  /** So many were gone when the person came back to it: the system had deleted their files. */
  lostPhotos?: number
  layout: DraftLayout
  /** Missing until the person has chosen. */
  visibility?: Visibility
  colours?: BackgroundPostData
  /** Each kind of request has its own: what was filled in for one never goes out with another. */
  details: Partial<Record<RequestKind, PostCategoryMetadata>>
  /** What the composer itself has filled in there: that says nothing yet. */
  begunWith?: Partial<Record<RequestKind, PostCategoryMetadata>>
}

/** What the task of a new post keeps, so that the person can write on when it was refused. */
export interface PublishedDraft extends CreatePostPayload {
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

/** Each kind keeps its own photos; a new one begins with those that are there. */
export const turnPhotos = (
  { kind: former, photos, otherPhotos = {} }: PostDraft,
  kind: DraftKind,
): Partial<PostDraft> =>
  kind === former
    ? {}
    : { photos: otherPhotos[kind] ?? photos, otherPhotos: { ...otherPhotos, [former]: photos } }

/** A photo that the post has already; the others lie on the phone. */
export const isOnServer = (address: string): boolean => /^https?:/i.test(address)

const isSaid = (details: PostCategoryMetadata, begunWith: PostCategoryMetadata = {}) =>
  Object.entries(details).some(
    ([name, value]) => value && value !== begunWith[name as keyof PostCategoryMetadata],
  )

export const isEmptyDraft = ({ text, photos, details, begunWith = {} }: PostDraft): boolean =>
  !text.trim() &&
  !photos.length &&
  !Object.entries(details).some(([kind, said]) => isSaid(said, begunWith[kind as RequestKind]))

/** The colours count for a short text alone. */
export const isColoured = ({ kind, photos, colours }: PostDraft): boolean =>
  kind === 'post' && !photos.length && Boolean(colours)

/** What is shown with its progress. */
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

export function newPostOf(
  draft: PostDraft,
  { visibility, contestId, pageId }: DraftTarget,
): CreatePostPayload {
  const { kind, text, photos, layout, colours } = draft
  const details = kind === 'post' ? undefined : (draft.details[kind] ?? {})
  return {
    text: details ? (details.message ?? '') : text,
    visibility,
    // One photo lies the same way in every layout.
    layout: layout === 'default' || photos.length < 2 ? undefined : layout,
    colours: isColoured(draft) ? colours : undefined,
    request: kind === 'post' || !details ? undefined : { kind, details },
    contestId,
    pageId,
  }
}

/** A request for blood has one photo, in its banner. */
export const photosOf = ({ kind, photos }: PostDraft): DraftMediaItem[] =>
  kind === 'blood' ? photos.slice(0, 1) : photos

export const uploadOf = ({ small, ...photo }: DraftMediaItem): UploadMediaItem =>
  small ? { ...photo, address: small, isReduced: true } : photo
