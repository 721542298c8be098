import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { Sheet } from '@/Platform/dialogs/Sheet'
import { Picture } from '@/Platform/photos/Picture'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { SheetRow, SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { reactionKind } from '@/Presentation/Post/Engagement/reactionKinds'
import { type ReactorTab, ReactorTabs } from '@/Presentation/Post/Reactions/ReactorTabs'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { PostComment } from '@/Services/Comments/comment'
import { commentReactions } from '@/Services/Posts/reading/reactions'
import { fetchCommentLikes, type PostReactor } from '@/Services/Relations/reactors'

interface CommentReactorsProps {
  comment: PostComment
  isOpen: boolean
  onClose(): void
}

/** A sheet that lists who reacted to a comment, with tabs by reaction. */
export function CommentReactors({ comment, isOpen, onClose }: CommentReactorsProps) {
  const { t } = useTranslation()
  return (
    <Sheet
      visible={isOpen}
      onClose={onClose}
      heights={['58%']}
      dragContent={false}
      header={<SheetTitle title={t('comments.peopleTitle')} />}
      testID="comment-reactors"
    >
      <ReactorList commentKey={comment.key} />
      <SheetRow icon="close" label={t('shared.close')} onPress={onClose} />
    </Sheet>
  )
}

function ReactorList({ commentKey }: { commentKey: string }) {
  const { t, language } = useTranslation()
  const [tab, setTab] = useState<ReactorTab>('ALL')
  const list = usePagedList<PostReactor>(commentKey, {
    keyOf: ({ key }) => key,
    load: async () => ({
      rows: await fetchCommentLikes(commentKey),
      hasMore: false,
    }),
  })
  const reactorsOf = (forTab: ReactorTab) =>
    forTab === 'ALL' ? list.rows : list.rows.filter(({ kind }) => kind === forTab)
  return (
    <>
      <ReactorTabs
        kinds={commentReactions}
        selected={tab}
        onSelect={setTab}
        countOf={(forTab) => {
          const { length } = reactorsOf(forTab)
          return length ? formatDigits(length, language) : ''
        }}
      />
      <PagedList
        list={{ ...list, rows: reactorsOf(tab) }}
        texts={{ none: t('comments.noReactions') }}
        renderItem={({ name, image, isVerified, bloodGroup, kind }) => (
          <PersonRow
            name={name || t('postCard.unknownUser')}
            image={image}
            isVerified={isVerified}
            line={bloodGroup}
            end={<Picture source={reactionKind(kind).icon} fit="contain" style={styles.icon} />}
          />
        )}
      />
    </>
  )
}

const styles = StyleSheet.create({ icon: { width: 24, height: 24 } })
