import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { copyText } from '@/Platform/otherApps/sharing'
import { SheetRow, SheetTitle, useSheetHeight } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { CommentReportSheet } from '@/Presentation/Post/Report/CommentReportSheet'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { PostComment } from '@/Services/Comments/comment'

interface CommentMenuProps {
  /** Must stay the same until the closing animation ends. */
  comment: PostComment
  isOpen: boolean
  isOwn: boolean
  /** False for a page's comment if the person may not manage that page's comments. */
  mayRemove: boolean
  onClose(): void
  /** Rejects if deleting the comment failed. */
  onRemove(comment: PostComment): Promise<void>
}

/** What a person can do with a comment, reached by a long press on it. */
export function CommentMenu(props: CommentMenuProps) {
  const { comment, isOpen, isOwn, mayRemove, onClose, onRemove } = props
  const { t } = useTranslation()
  const heightForRows = useSheetHeight()
  const [isReporting, setReporting] = useState(false)

  const remove = async () => {
    const { askToConfirm, showAlert } = dialogsUntilSignOut()
    onClose()
    const isConfirmed = await askToConfirm(
      t('comments.removeTitle'),
      t('comments.removeMessage'),
      t('comments.removeNow'),
      // The button warns that this deletes something.
      true,
    )
    if (!isConfirmed) return
    try {
      await onRemove(comment)
    } catch {
      void showAlert(t('comments.notRemovedTitle'), t('comments.notRemoved'))
    }
  }

  return (
    <>
      <Sheet
        visible={isOpen}
        onClose={onClose}
        heights={[heightForRows(3, 84)]}
        testID="comment-menu"
      >
        <SheetScroll showsVerticalScrollIndicator={false}>
          <SheetTitle title={t('comments.more')} />
          <CommonTypography variant="small" color="secondaryContent" textStyle={styles.hint}>
            {t('comments.moreHint')}
          </CommonTypography>
          {comment.text !== '' && (
            <SheetRow
              icon="copy-outline"
              label={t('comments.copy')}
              onPress={() => {
                onClose()
                void copyText(comment.text, { title: t('messages.copied') })
              }}
            />
          )}
          {isOwn && mayRemove && (
            <SheetRow
              icon="trash-outline"
              isDangerous
              label={t('comments.remove')}
              hint={t('comments.removeHint')}
              onPress={remove}
            />
          )}
          {!isOwn && (
            <SheetRow
              icon="flag-outline"
              label={t('comments.report')}
              hint={t('comments.reportHint')}
              onPress={() => {
                onClose()
                if (requireSignIn()) setReporting(true)
              }}
            />
          )}
          <SheetRow icon="close" label={t('shared.close')} onPress={onClose} />
        </SheetScroll>
      </Sheet>
      <CommentReportSheet
        visible={isReporting}
        onClose={() => setReporting(false)}
        commentId={comment.key}
        commentOwnerName={comment.author.name}
      />
    </>
  )
}

const styles = StyleSheet.create({ hint: { paddingHorizontal: 20, paddingBottom: 8 } })
