/*
 * Gives the request screens a common frame, title, scrolling body and optional fixed footer. The
 * post id goes through useRequestPost into a record, and Loaded decides from it whether to show
 * the post or a notice. The body and footer are render functions that run only with a post, while
 * the title must cope without one. The hook is exported for screens that need the post but bring
 * their own layout.
 */
import type { ReactNode } from 'react'
import { ScrollView, StyleSheet } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import type { RouteName } from '@/Core/Navigation/routes'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { loadPost } from '@/Presentation/Post/Engagement/loadPost'
import { useTranslation } from '@/Presentation/Translations/translator'
import { findInLists } from '@/Services/Posts/lists/postLists'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** The post with the request or offer; the cached one until the server has answered. */
export const useRequestPost = (postId: string) =>
  useRecord(postId, { load: () => loadPost(postId), getCached: () => findInLists(postId) })

interface RequestScreenProps {
  name: RouteName
  postId: string
  /**
   * Called on every render, also before a post is there, so it must accept undefined.
   */
  titleOf(post?: FeedItem): string
  /** Stays visible below the scrolling content. */
  footer?(post: FeedItem): ReactNode
  /**
   * May return null or false when the post lacks the part a screen needs; the body is then empty.
   */
  children(post: FeedItem): ReactNode
}

/** The frame of screens about one request or offer. Loads its post. */
export function RequestScreen({ name, postId, titleOf, footer, children }: RequestScreenProps) {
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const record = useRequestPost(postId)
  // With a footer, the body ends in a padding of 16 and the footer must add the bottom inset
  // itself. Without one, the inset is added here: 34 gives 50.
  return (
    <ScreenFrame name={name} background="cards" title={titleOf(record.value)}>
      <Loaded
        record={record}
        texts={{
          failed: t('createPost.specialPost.requestNotLoaded'),
          none: t('createPost.specialPost.requestGone'),
        }}
      >
        {(post) => (
          <>
            <ScrollView
              style={styles.grow}
              contentContainerStyle={[
                styles.content,
                { paddingBottom: (footer ? 0 : bottom) + 16 },
              ]}
            >
              {children(post)}
            </ScrollView>
            {footer?.(post)}
          </>
        )}
      </Loaded>
    </ScreenFrame>
  )
}

/**
 * `grow` lets the scroll view fill the free height, which keeps the footer at the bottom.
 */
const styles = StyleSheet.create({
  grow: { flex: 1 },
  content: { gap: 12, padding: 16 },
})
