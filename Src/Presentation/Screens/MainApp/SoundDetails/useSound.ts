import { useState } from 'react'
import type { RouteParams } from '@/Core/Navigation/routes'
import type { Id } from '@/Core/types'
import { type PagedListState, usePagedList } from '@/Presentation/Loading/usePagedList'
import { usePostChanges } from '@/Presentation/Post/Engagement/usePostCallbacks'
import { type MusicDisplayItem, mapMusicItemToDisplay } from '@/Services/Music/mapMusic'
import { fetchMusicDetails } from '@/Services/Music/music'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'

const PAGE_SIZE = 20

interface SoundState {
  id?: Id
  sound: MusicDisplayItem
  usageCount: number
  /** The posts that use the sound. */
  posts: PagedListState<FeedItem>
}

/** A sound and the posts that use it. Starts with what the previous screen knows of the sound. */
export function useSound(params: RouteParams['MusicDetailsScreen']): SoundState {
  const { musicId, musicKey, title, audioUrl, status, owner, artist, cover } = params
  const id = musicId ?? musicKey
  // `''`: no default cover, as it would hide the cover of the loaded sound.
  const preview = mapMusicItemToDisplay(
    {
      id: musicId,
      music_id: musicKey,
      title,
      audio_url: audioUrl,
      status,
      user: owner ?? (artist ? { name: artist } : undefined),
      thumbnail: cover,
    },
    '',
  )
  const [loaded, setLoaded] = useState<{ sound?: MusicDisplayItem; usageCount: number }>()
  const posts = usePagedList<FeedItem>(id === undefined ? null : String(id), {
    keyOf: getFeedItemStableKey,
    // One request returns both the sound and a page of its posts.
    async load({ offset, page }) {
      const details = await fetchMusicDetails(id as Id, { limit: PAGE_SIZE, offset })
      if (page === 1) setLoaded({ sound: details.sound, usageCount: details.usageCount })
      const { usagePosts: rows, usageCount } = details
      return { rows, hasMore: rows.length > 0 && offset + rows.length < usageCount }
    },
    minRows: 1,
  })
  usePostChanges(posts.change)
  const sound = loaded?.sound ?? preview
  return {
    id,
    sound: { ...sound, cover: preview.cover || sound.cover, audio: sound.audio || preview.audio },
    usageCount: Math.max(loaded?.usageCount ?? 0, posts.rows.length),
    posts,
  }
}
