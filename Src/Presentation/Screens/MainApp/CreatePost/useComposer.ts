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

/** Who sees the post. Pages always post publicly; private accounts to friends by default. */
const visibilityOf = (draft: PostDraft, author: FeedUserDetails): Visibility =>
  author.is_page
    ? 'PUBLIC'
    : (draft.visibility ?? (author.is_private_profile ? 'FRIENDS' : 'PUBLIC'))

/** The draft of a new post. Each contest and each actor has a separate one. */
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
    /** Gives the draft to an upload task, which keeps it if the upload fails or the app closes. */
    publish() {
      // Read the stored draft: the first press deletes it, so a second one publishes nothing.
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

/** The draft in the composer: of a new post, or of an edited one with its changes. */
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
    // Without a name, photos are not restored if Android kills the app while they are being picked.
    // If no draft is stored, they would become all of it, and saving would delete the post's text.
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
