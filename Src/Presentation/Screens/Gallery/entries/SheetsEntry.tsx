import { useState } from 'react'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommentReportSheet } from '@/Presentation/Post/Report/CommentReportSheet'
import { ReportSheet } from '@/Presentation/Post/Report/ReportSheet'

const sheets = {
  own: "Menu of one's own post",
  other: 'Menu of a post',
  comment: 'Report a comment',
  inline: 'Report a comment, inline',
}

type SheetName = keyof typeof sheets

export function SheetsEntry() {
  const [open, setOpen] = useState<SheetName>()
  const close = () => setOpen(undefined)
  return (
    <>
      {(Object.keys(sheets) as SheetName[]).map((name) => (
        <CommonButton key={name} label={sheets[name]} onPress={() => setOpen(name)} />
      ))}
      <ReportSheet
        visible={open === 'own'}
        onClose={close}
        postId={1}
        isOwnPost
        mayChange
        isPinned
        showShareAction
        onAction={close}
      />
      <ReportSheet
        visible={open === 'other'}
        onClose={close}
        postId={1}
        isSaved
        showShareAction
        mayFollow
        mayBlock
        onAction={() => {}}
      />
      <CommentReportSheet
        visible={open === 'comment'}
        onClose={close}
        commentId={1}
        commentOwnerName="Mitu Akter"
      />
      <CommentReportSheet
        visible={open === 'inline'}
        onClose={close}
        commentId={1}
        commentOwnerName="Mitu Akter"
        presentation="inline"
      />
    </>
  )
}
