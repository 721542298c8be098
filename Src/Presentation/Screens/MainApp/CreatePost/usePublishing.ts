import { useEffect, useRef, useState } from 'react'
import { useAppNavigation, useClose } from '@/Core/Navigation/routes'
import { extractApiErrorMessage } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import { showAlert } from '@/Platform/dialogs/alert'
import { hideKeyboard } from '@/Platform/touch/keyboard'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isEmptyDraft, type PostDraft } from '@/Services/Posts/draft'
import { savePost } from '@/Services/Posts/editedPost'
import { changedRequest } from '@/Services/Posts/editedRequest'
import { renew } from '@/Services/Posts/listChanges'
import { changeInLists } from '@/Services/Posts/postLists'
import { TOO_MANY } from '@/Services/Uploads/uploadProblem'
import { validateCategoryData } from './Requests/validateCategoryData'
import type { Composer } from './useComposer'

const PAUSE_MS = 60_000

/** What stands in the way of a new post, in the words of the dialog that says so. */
export function useDraftCheck() {
  const { t } = useTranslation()
  return (draft: PostDraft): [title: string, message: string] | undefined => {
    const { kind, details } = draft
    if (!currentToken()) {
      return [
        t('createPost.errors.signInRequiredTitle'),
        t('createPost.errors.signInRequiredMessage'),
      ]
    }
    const missing = kind === 'post' ? undefined : validateCategoryData(kind, details[kind] ?? {})
    if (missing) return [t('createPost.errors.missingInfoTitle'), t(missing)]
    const isEmpty = kind === 'post' && isEmptyDraft({ ...draft, details: {} })
    return isEmpty
      ? [t('createPost.errors.emptyPostTitle'), t('createPost.errors.emptyPostMessage')]
      : undefined
  }
}

/** Back to the feed, where the post will show up. */
export function useLeaveForFeed() {
  const navigation = useAppNavigation()
  return () => navigation.popTo('FeedScreen', { refreshTrigger: Date.now() })
}

/**
 * The button of the composer. New posts go on in the background; a changed one is waited for, and
 * the person is back where they began to change it.
 */
export function usePublishing({ draft, editing, publish, drop }: Composer) {
  const { t } = useTranslation()
  const check = useDraftCheck()
  const leaveForFeed = useLeaveForFeed()
  const close = useClose()
  const [isBusy, setBusy] = useState(false)
  const [isWaiting, setWaiting] = useState(false)
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hasBegun = useRef(false)
  useEffect(() => () => clearTimeout(pause.current), [])

  const save = async () => {
    if (!editing) return
    setBusy(true)
    try {
      const saved = await savePost(editing, draft)
      drop()
      if (saved) changeInLists((posts) => renew(posts, saved))
      close()
    } catch (error) {
      const message = extractApiErrorMessage(error, t('createPost.errors.genericPostFailed'))
      if (TOO_MANY.test(message)) {
        setWaiting(true)
        pause.current = setTimeout(() => setWaiting(false), PAUSE_MS)
      }
      void showAlert(t('createPost.errors.postFailedTitle'), message)
    } finally {
      setBusy(false)
      hasBegun.current = false
    }
  }

  const handlePost = () => {
    if (hasBegun.current) return
    hideKeyboard()
    // A request that stays as it was may be over by now.
    const isToCheck = !editing || changedRequest(editing, draft)
    const problem = isToCheck && check(draft)
    if (problem) return void showAlert(...problem)
    hasBegun.current = true
    if (editing) return void save()
    publish()
    leaveForFeed()
  }
  return { handlePost, isBusy, isWaiting }
}
