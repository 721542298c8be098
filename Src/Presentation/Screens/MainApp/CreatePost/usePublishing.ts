import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { type ContestEntryParams, useClose } from '@/Core/Navigation/routes'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import { showAlert } from '@/Platform/dialogs/alert'
import { hideKeyboard } from '@/Platform/touch/keyboard'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { endPromotions } from '@/Presentation/Promotions/endPromotions'
import { useTranslation } from '@/Presentation/Translations/translator'
import { openScreenForUpload } from '@/Presentation/Uploads/uploadPlace'
import { isForPost } from '@/Services/Ads/campaignLists'
import { isEmptyDraft, type PostDraft } from '@/Services/Posts/drafts/draft'
import { canHavePhotos, savePost } from '@/Services/Posts/drafts/editedPost'
import { getChangedRequest, hasUnreadableEndDate } from '@/Services/Posts/drafts/editedRequest'
import { mergeNewerPost } from '@/Services/Posts/lists/listChanges'
import { changePostsEverywhere, reapplyRecentChanges } from '@/Services/Posts/lists/postLists'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { isTooManyPosts } from '@/Services/Uploads/uploadProblem'
import { findFieldErrors, type RequestField } from './Requests/validateCategoryData'
import type { Composer } from './useComposer'

const RETRY_DELAY_MS = 60_000

/** The edits that are being saved, by the id of their post. */
const pendingSaves = new Map<FeedItem['id'], Promise<boolean>>()
onSignOut('clear', () => pendingSaves.clear())

/** Returns a function that gives the texts of an error dialog if a draft cannot be posted. */
export function useDraftCheck({ contestAllowedTypes }: ContestEntryParams = {}) {
  const { t } = useTranslation()
  return (draft: PostDraft): [title: string, message: string] | undefined => {
    if (!currentToken()) {
      return [
        t('createPost.errors.signInRequiredTitle'),
        t('createPost.errors.signInRequiredMessage'),
      ]
    }
    if (contestAllowedTypes === 'PHOTO' && !draft.photos.length) {
      return [t('createPost.errors.photoNeededTitle'), t('createPost.errors.photoNeededMessage')]
    }
    // What was typed into the forms for requests is not part of an ordinary post.
    const isEmpty = draft.kind === 'post' && isEmptyDraft({ ...draft, details: {} })
    return isEmpty
      ? [t('createPost.errors.emptyPostTitle'), t('createPost.errors.emptyPostMessage')]
      : undefined
  }
}

/**
 * The composer's submit button. New posts are uploaded in the background. For an edited post the
 * composer stays open until the changes are saved.
 */
export function usePublishing(composer: Composer) {
  const { draft, editedPost, originalDraft, params, publish, discardDraft } = composer
  const { t } = useTranslation()
  const findProblem = useDraftCheck(
    editedPost ? { contestAllowedTypes: editedPost.contest?.allowedTypes } : params,
  )
  const close = useClose()
  const [isWaiting, setWaiting] = useState(false)
  const pauseTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isSubmitted = useRef(false)
  useEffect(() => () => clearTimeout(pauseTimer.current), [])
  // Do not check an unchanged request: its date may have passed, which must not block other edits.
  const mustCheckRequest = !editedPost || getChangedRequest(editedPost, draft)

  const save = async (post: FeedItem) => {
    const { visibility } = draft
    const isHiding = visibility !== originalDraft?.visibility && visibility !== 'PUBLIC'
    const mayHide = () => endPromotions(isForPost([post.post_id, post.id]), 'hide')
    if (isHiding && !(await mayHide())) return false
    const requestedAt = Date.now()
    const response = await savePost(post, draft, mayHide)
    if (response === false) return false
    discardDraft()
    // The response may lack what was changed meanwhile, such as a reaction. It has all earlier
    // changes: to reapply them would bring back the text of the previous edit.
    const [saved] = response ? reapplyRecentChanges([response], requestedAt, 0) : []
    if (saved) changePostsEverywhere((posts) => mergeNewerPost(posts, saved))
    return true
  }

  const submit = useSubmit<RequestField, boolean>({
    validate() {
      if (draft.kind === 'post' || !mustCheckRequest) return {}
      const requestDetails = draft.details[draft.kind] ?? {}
      const fieldErrors = findFieldErrors(draft.kind, requestDetails)
      // The form cannot show such a date, but saving keeps it.
      if (editedPost && hasUnreadableEndDate(editedPost, requestDetails))
        delete fieldErrors.availableDate
      return Object.fromEntries(
        Object.entries(fieldErrors).map(([name, messageKey]) => [name, t(messageKey)]),
      )
    },
    /** `false`: nothing was saved, so the composer stays open. */
    async send() {
      if (!editedPost) {
        publish()
        return true
      }
      const currentSave = pendingSaves.get(editedPost.id)
      // Errors are shown by the form that started the saving.
      if (currentSave) return currentSave.catch(() => false)
      const newSave = save(editedPost).finally(() => pendingSaves.delete(editedPost.id))
      pendingSaves.set(editedPost.id, newSave)
      return newSave
    },
    onSuccess(isSent) {
      if (!isSent) return
      isSubmitted.current = true
      if (editedPost) close()
      else openScreenForUpload('feed')
    },
    onFailure(message, { error }) {
      if (isTooManyPosts(error)) {
        setWaiting(true)
        pauseTimer.current = setTimeout(() => setWaiting(false), RETRY_DELAY_MS)
      }
      void showAlert(t('createPost.errors.postFailedTitle'), message)
    },
  })

  // If the form is reopened while its changes are still being saved, wait for them and close too.
  const joinSaving = useEffectEvent(() => {
    if (editedPost && pendingSaves.has(editedPost.id)) void submit.press()
  })
  useEffect(() => joinSaving(), [])

  const handlePost = () => {
    if (isSubmitted.current) return
    hideKeyboard()
    // A video, a Flick or a shared post needs no text.
    const mayBeTextless = editedPost && !canHavePhotos(editedPost)
    const problem = !mayBeTextless && findProblem(draft)
    if (problem) void showAlert(...problem)
    else void submit.press()
  }
  return { handlePost, isBusy: submit.busy, isWaiting, field: submit.field }
}
