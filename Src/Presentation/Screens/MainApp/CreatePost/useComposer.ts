import { useCallback, useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { type ContestEntryParams, useRouteParams } from '@/Core/Navigation/routes'
import {
  captionOf,
  EMPTY_DRAFT,
  isEmptyDraft,
  newPostOf,
  type PostDraft,
  type PublishedDraft,
  photosOf,
  uploadOf,
} from '@/Services/Posts/drafts/draft'
import { useSmallCopies } from '@/Services/Posts/drafts/draftCopies'
import {
  changeDraft,
  draftNameOf,
  dropDraft,
  editNameOf,
  readDraft,
  useDraft,
} from '@/Services/Posts/drafts/drafts'
import { draftOfPost } from '@/Services/Posts/drafts/editedPost'
import { knownPosts } from '@/Services/Posts/lists/knownPosts'
import { authorOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedUserDetails } from '@/Services/Posts/reading/records'
import { audienceOf, type Visibility } from '@/Services/Posts/sending/newPost'
import { startUploadTask } from '@/Services/Uploads/postUploadService'

type Change = Partial<PostDraft> | ((draft: PostDraft) => Partial<PostDraft>)

/** Pages speak to everybody; private people to their friends unless they say otherwise. */
const visibilityOf = (draft: PostDraft, author: FeedUserDetails): Visibility =>
  author.is_page
    ? 'PUBLIC'
    : (draft.visibility ?? (author.is_private_profile ? 'FRIENDS' : 'PUBLIC'))

/** The draft of a new post, apart for each contest and each side that the person writes as. */
export function useNewPost(params: ContestEntryParams = {}) {
  const { contestId, contestTitle, contestCoverImage, contestAllowedTypes } = params
  const contest = { contestId, contestTitle, contestCoverImage, contestAllowedTypes }
  const actor = useActor()
  const author = authorOf(actor)
  const name = draftNameOf(contestId, actor)
  const draft = useDraft(name)
  useSmallCopies(name, draft)
  const change = useCallback((fields: Change) => changeDraft(name, fields), [name])
  const visibility = audienceOf(visibilityOf(draft, author), contestId !== undefined)
  return {
    name,
    draft,
    author,
    visibility,
    change,
    throwAway: () => dropDraft(name, { throwAway: true }),
    /** From here on the task has everything, also when it fails or the app is closed. */
    publish() {
      // Read again, so that a second press finds nothing left to publish.
      const latest = readDraft(name)
      if (isEmptyDraft(latest)) return
      const pageId = author.is_page ? author.pageId : undefined
      startUploadTask({
        caption: captionOf(latest),
        input: {
          ...newPostOf(latest, { visibility, contestId, pageId }),
          draft: latest,
          contest,
        } satisfies PublishedDraft,
        media: photosOf(latest).map(uploadOf),
      })
      dropDraft(name)
    },
  }
}

/** The draft of the composer: of a new post, or what becomes of one that is edited. */
export function useComposer() {
  const params = useRouteParams<'CreatePostScreen'>()
  const [editing] = useState(() => knownPosts.find(params?.editing))
  const fresh = useNewPost(params)
  const [original] = useState(() => editing && draftOfPost(editing))
  const name = editNameOf(editing?.id ?? '')
  const kept = useDraft(name)
  useSmallCopies(name, kept)
  const edited = kept === EMPTY_DRAFT ? original : kept
  const changeEdited = useCallback(
    (fields: Change) =>
      changeDraft(name, (latest) => {
        const now = latest === EMPTY_DRAFT ? (original ?? latest) : latest
        return { ...now, ...(typeof fields === 'function' ? fields(now) : fields) }
      }),
    [name, original],
  )
  if (!editing || !edited) return { ...fresh, params, editing: undefined, original: undefined }
  return {
    ...fresh,
    // Photos for it are not waited for beyond the end of the app: it may have no draft yet.
    name: undefined,
    params,
    editing,
    original,
    draft: edited,
    author: editing.userDetails,
    change: changeEdited,
    visibility: visibilityOf(edited, editing.userDetails),
    throwAway: () => dropDraft(name, { throwAway: true }),
  }
}

export type Composer = ReturnType<typeof useComposer>
