import { useLayoutEffect, useState } from 'react'
import { useRouteParams, type WithActor } from '@/Core/Navigation/routes'
import { isNotFound } from '@/Core/Network'
import { type RecordState, useRecord } from '@/Presentation/Loading/useRecord'
import { moveToStart } from '@/Services/Dodar/videoList'
import { type FeelEntry, normalizeFeelsCacheEntries } from '@/Services/Dodar/videoPosts'
import { videoRouteCache } from '@/Services/Dodar/videoRouteCache'
import { fetchPostById } from '@/Services/Posts/lists/fetchPosts'
import type { VideoList } from './useVideoList'

async function loadVideo(
  id: string,
  cachedVideo: FeelEntry | undefined,
): Promise<FeelEntry | null> {
  try {
    const [video] = normalizeFeelsCacheEntries([await fetchPostById(id)])
    // Keep the known video URL: a different one would restart the player.
    return video && cachedVideo ? { ...video, feelsData: cachedVideo.feelsData } : (video ?? null)
  } catch (error) {
    if (isNotFound(error)) return null
    throw error
  }
}

interface OpenRequest {
  /** Identifies this opening of a video; `null`: the tab was opened without one. */
  key: string | null
  postId?: string
  /** The actor for this video, if it differs from the screen's. */
  actor?: WithActor['actsAs']
}

interface KeyedVideo {
  openedKey: string | null
  video: FeelEntry
}

export interface OpenedVideo extends Omit<RecordState<KeyedVideo>, 'value'> {
  value?: FeelEntry
  openRequest: OpenRequest
  /** Whether the pager can start: the opened video, if there is one, is in the list. */
  isInList: boolean
}

/** Loads the video opened from a post, link or notification, and puts it first in the list. */
export function useOpenedVideo(list: VideoList): OpenedVideo {
  const { initialPostId, initialFeelKey, initialSide: actor } = useRouteParams<'FeelsStack'>() ?? {}
  const postId = initialPostId?.trim()
  const openedKey = postId ? (initialFeelKey ?? postId) : null
  const cachedPost = videoRouteCache.get(initialFeelKey)
  const [cachedVideo] = normalizeFeelsCacheEntries([cachedPost])
  const hasAllFields = cachedPost?.shareCount !== undefined
  const opened = useRecord<KeyedVideo>(openedKey, {
    async load() {
      const video =
        cachedVideo && hasAllFields ? cachedVideo : await loadVideo(postId ?? '', cachedVideo)
      return video && { openedKey, video }
    },
    getCached: () => cachedVideo && { openedKey, video: cachedVideo },
  })

  // For one render after `openedKey` has changed, `useRecord` still returns the previous video.
  const isPrevious = opened.value !== undefined && opened.value.openedKey !== openedKey
  const video = isPrevious ? undefined : opened.value?.video
  const { change } = list
  const [listedKey, setListedKey] = useState<string | null>(null)
  // A layout effect runs before the first paint: otherwise another video would start to play.
  useLayoutEffect(() => {
    if (!video) return
    change((videos) => moveToStart(video, videos))
    setListedKey(openedKey)
  }, [video, change, openedKey])
  return {
    ...opened,
    value: video,
    isLoading: opened.isLoading || isPrevious,
    openRequest: { key: openedKey, postId, actor },
    isInList: listedKey === openedKey,
  }
}
