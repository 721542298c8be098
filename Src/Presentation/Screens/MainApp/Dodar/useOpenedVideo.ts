import { useLayoutEffect, useState } from 'react'
import { type OnSide, useRouteParams } from '@/Core/Navigation/routes'
import { isNotFound } from '@/Core/Network'
import { type RecordState, useRecord } from '@/Presentation/Loading/useRecord'
import { knownVideos } from '@/Services/Dodar/knownVideos'
import { beginningWith } from '@/Services/Dodar/videoList'
import { type FeelEntry, normalizeFeelsCacheEntries } from '@/Services/Dodar/videoPosts'
import { fetchPostById } from '@/Services/Posts/lists/fetchPosts'
import type { VideoList } from './useVideoList'

async function load(id: string, known: FeelEntry | undefined): Promise<FeelEntry | null> {
  try {
    const [video] = normalizeFeelsCacheEntries([await fetchPostById(id)])
    // Another address of the same video would interrupt it.
    return video && known ? { ...video, feelsData: known.feelsData } : (video ?? null)
  } catch (error) {
    if (isNotFound(error)) return null
    throw error
  }
}

interface Opening {
  /** Each one has a name of its own; none when the tab itself was opened. */
  name: string | null
  postId?: string
  /** Whom the person acts as with this video, if not as with the others. */
  side?: OnSide['actsAs']
}

export interface OpenedVideo extends RecordState<FeelEntry> {
  opening: Opening
  /** It stands in the list, so that the pager can begin with it. */
  isPlaced: boolean
}

/** The video that a post, a link or a notice has opened. It stands first in the list. */
export function useOpenedVideo(list: VideoList): OpenedVideo {
  const { initialPostId, initialFeelKey, initialSide: side } = useRouteParams<'FeelsStack'>() ?? {}
  const id = initialPostId?.trim()
  const name = id ? (initialFeelKey ?? id) : null
  const given = knownVideos.find(initialFeelKey)
  const [known] = normalizeFeelsCacheEntries([given])
  const isWhole = given?.shareCount !== undefined
  const opened = useRecord<FeelEntry>(name, {
    load: async () => (known && isWhole ? known : load(id ?? '', known)),
    stored: () => known,
  })

  const { value } = opened
  const { change } = list
  const [placed, setPlaced] = useState<string | null>(null)
  // Before anything is painted: another video must not begin to play.
  useLayoutEffect(() => {
    if (!value) return
    change((videos) => beginningWith(value, videos))
    setPlaced(name)
  }, [value, change, name])
  return { ...opened, opening: { name, postId: id, side }, isPlaced: placed === name }
}
