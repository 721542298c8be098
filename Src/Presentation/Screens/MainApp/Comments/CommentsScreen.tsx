import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { StyleSheet, View } from 'react-native'
import { type Actor, useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { extractApiErrorMessage } from '@/Core/Network'
import { useHasSession } from '@/Core/Session/token'
import { showAlert } from '@/Platform/dialogs/alert'
import { Sheet, type SheetHandle } from '@/Platform/dialogs/Sheet'
import { showToast } from '@/Platform/dialogs/toast'
import { hideKeyboard } from '@/Platform/touch/keyboard'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { FullScreenImageViewer } from '@/Presentation/Components/Pictures/FullScreenImageViewer'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { mayComment } from '@/Presentation/Relations/act'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translator, useTranslation } from '@/Presentation/Translations/translator'
import { type CommentAuthor, isOwnComment, type PostComment } from '@/Services/Comments/comment'
import { getCommentStableKey } from '@/Services/Comments/thread'
import { CommentComposer } from './CommentComposer'
import { CommentMenu } from './CommentMenu'
import { CommentReactors } from './CommentReactors'
import { type CommentHandlers, CommentRow, CommentSkeleton } from './CommentRow'
import type { Draft } from './drafts'
import { createPostComments } from './postComments'

/** The comments of a post, in a sheet over the screen that they were opened from. */
export function CommentsScreen() {
  const { postId } = useRouteParams<'CommentsScreen'>() ?? {}
  return postId ? <CommentsSheetModal postKey={String(postId)} /> : <View />
}

function CommentsSheetModal({ postKey }: { postKey: string }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const palette = useDravikTheme()
  const sheetRef = useRef<SheetHandle>(null)
  return (
    <Sheet
      ref={sheetRef}
      visible
      onClose={() => navigation.canGoBack() && navigation.goBack()}
      stops={['80%']}
      backdrop={0.22}
      // The list keeps its own scrolling; the sheet is drawn by its head.
      dragContent={false}
      header={
        <View style={[styles.head, { borderColor: palette.base_300 }]}>
          <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.grow}>
            {t('comments.title')}
          </CommonTypography>
          <RoundButton
            icon="close"
            label={t('shared.close')}
            onPress={() => sheetRef.current?.close()}
          />
        </View>
      }
      testID="CommentsScreen"
    >
      <Comments postKey={postKey} />
    </Sheet>
  )
}

/** Whom the person acts as, as their comments show them. */
const authorOf = ({ name, image, isVerified, userId, pageId }: Actor): CommentAuthor => ({
  name,
  image: image || undefined,
  isVerified,
  ...(pageId === undefined ? { userId } : { pageId: String(pageId) }),
})

function Comments({ postKey }: { postKey: string }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const hasSession = useHasSession()
  const actor = useActor()
  const { pageId } = actor
  const mayWrite = actor.rights.can_manage_comments
  const author = authorOf(actor)
  const [comments] = useState(() => createPostComments(postKey))
  const { list } = comments
  const state = useSyncExternalStore(list.subscribe, list.read)
  const isRefused = state.problem === 'refused'
  const [draft] = useState(comments.draft)
  const [replyTo, setReplyTo] = useState(draft?.replyTo)
  const [menu, setMenu] = useState<{ comment: PostComment; isOpen: boolean }>()
  const [reactors, setReactors] = useState<{ comment: PostComment; isOpen: boolean }>()
  const [picture, setPicture] = useState<string>()
  const isThere = useRef(true)
  const acting = useRef(actor)
  useEffect(() => {
    acting.current = actor
  }, [actor])

  useEffect(() => comments.open(pageId), [comments, pageId])
  useEffect(() => list.close, [list])
  useEffect(() => (hasSession ? comments.follow() : undefined), [comments, hasSession])
  useEffect(() => {
    isThere.current = true
    return () => {
      isThere.current = false
    }
  }, [])

  function startReply(comment: PostComment) {
    if (mayComment(acting.current)) setReplyTo(comment)
  }
  function openCommentActions(comment: PostComment) {
    hideKeyboard()
    if (comment.standing === 'sending') {
      const texts = translator.texts()
      void showAlert(texts('comments.waitTitle'), texts('comments.wait'))
      return
    }
    setMenu({ comment, isOpen: true })
  }
  function openCommentAuthor({ author: { userId, pageId: page, ...known } }: PostComment) {
    if (page) navigation.replace('PublicProfileScreen', { pageId: page, known })
    else if (userId) navigation.replace('PublicProfileScreen', { userId, known })
  }
  const [handlers] = useState<CommentHandlers>(() => ({
    onReply: startReply,
    onReact(comment, kind) {
      if (mayComment(acting.current)) void comments.react(comment, kind)
    },
    onPressReactionSummary: (comment) => setReactors({ comment, isOpen: true }),
    onLongPress: openCommentActions,
    onPressAuthor: openCommentAuthor,
    onPicture: setPicture,
  }))

  const submitComment = async (written: Draft) => {
    try {
      await comments.send(written, { ...author, name: author.name || t('comments.you') })
      return undefined
    } catch (error) {
      if (!isThere.current) {
        showToast({
          title: t('comments.notSent'),
          message: t('comments.keptForYou'),
          preset: 'error',
        })
      }
      return extractApiErrorMessage(error, t('comments.notSent'))
    }
  }

  return (
    <>
      <PagedList
        testID="comment-list"
        list={{ ...state, ...list, keyOf: getCommentStableKey }}
        texts={{ none: t('comments.none'), failed: t('comments.notLoaded') }}
        placeholder={<CommentSkeleton />}
        renderItem={(comment) => <CommentRow comment={comment} handlers={handlers} />}
        bottomSpace={12}
      />
      {isRefused ? null : !hasSession ? (
        <InsteadOfField text={t('comments.logIn')} />
      ) : !mayWrite ? (
        <InsteadOfField text={t('pageAccess.noComments', { page: actor.name })} />
      ) : (
        <CommentComposer
          author={author}
          draft={draft}
          replyTo={replyTo}
          onReplyTo={setReplyTo}
          onWrite={comments.write}
          onSubmit={submitComment}
        />
      )}
      {menu && (
        <CommentMenu
          key={menu.comment.key}
          {...menu}
          isOwn={isOwnComment(menu.comment, author)}
          mayRemove={mayWrite}
          onClose={() => setMenu({ ...menu, isOpen: false })}
          onRemove={comments.deleteOwnComment}
        />
      )}
      {reactors && (
        <CommentReactors
          key={reactors.comment.key}
          {...reactors}
          onClose={() => setReactors({ ...reactors, isOpen: false })}
        />
      )}
      {picture && (
        <FullScreenImageViewer visible imageUrl={picture} onClose={() => setPicture(undefined)} />
      )}
    </>
  )
}

function InsteadOfField({ text }: { text: string }) {
  return (
    <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.instead}>
      {text}
    </CommonTypography>
  )
}

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 16,
    paddingRight: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  grow: { flex: 1 },
  instead: { padding: 16, textAlign: 'center' },
})
