import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { SinglePost } from '@/Presentation/Post/Card/SinglePost'
import { usePostCallbacks } from '@/Presentation/Post/Engagement/usePostCallbacks'
import {
  useVisibleVideos,
  VisibleVideosContext,
} from '@/Presentation/Post/Engagement/VisibleVideos'
import { useTranslation } from '@/Presentation/Translations/translator'
import { hasPostKey, removePosts } from '@/Services/Posts/lists/listChanges'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { createSavedPostPager, readSavedPosts } from '@/Services/SavedPosts/savedPosts'

/** The posts saved on this phone, as copies from when they were saved. */
export function SavedPostsScreen() {
  const { t } = useTranslation()
  const [loadPage] = useState(createSavedPostPager)
  const list = usePagedList<FeedItem>('saved', {
    keyOf: getFeedItemStableKey,
    load: ({ offset }) => loadPage(offset === 0),
  })
  const { change } = list
  const defaultCallbacks = usePostCallbacks(change)
  /** The keys of the posts that were saved when the screen was last in front. */
  const lastKeys = useRef<Set<string>>(undefined)
  const [callbacks] = useState<PostCallbacks>(() => ({
    ...defaultCallbacks,
    onSaveToggle(key, isSaved) {
      if (isSaved) return
      lastKeys.current?.delete(key)
      change((posts) => removePosts(posts, hasPostKey(key)))
    },
  }))
  const videos = useVisibleVideos(list.rows)

  // On return, apply what was saved or removed on other screens meanwhile.
  useFocusEffect(
    useCallback(() => {
      void readSavedPosts().then((savedPosts) => {
        const previousKeys = lastKeys.current
        const savedKeys = new Set(savedPosts.map(({ key }) => key))
        lastKeys.current = savedKeys
        const added = previousKeys ? savedPosts.filter(({ key }) => !previousKeys.has(key)) : []
        change((posts) => {
          const remaining = removePosts(posts, (post) => !savedKeys.has(getFeedItemStableKey(post)))
          return added.length ? [...added.map(({ post }) => post), ...remaining] : remaining
        })
      })
    }, [change]),
  )

  return (
    <ScreenFrame name="SavedPostsScreen" background="cards" title={t('saved.title')}>
      <VisibleVideosContext value={videos.playingVideo}>
        <PagedList
          testID="saved-list"
          list={list}
          texts={{ none: t('saved.none'), whyNone: t('saved.whyNone') }}
          renderItem={(post) => (
            <View testID={`post-${getFeedItemStableKey(post)}`} style={styles.post}>
              <SinglePost post={post} callbacks={callbacks} showFullSingleImage />
            </View>
          )}
          onVisible={videos.onVisible}
          visibleAt={VISIBILITY_THRESHOLD}
          bottomSpace={24}
        />
      </VisibleVideosContext>
    </ScreenFrame>
  )
}

const VISIBILITY_THRESHOLD = { percent: 40, ms: 120 }
const styles = StyleSheet.create({ post: { marginTop: 6 } })
