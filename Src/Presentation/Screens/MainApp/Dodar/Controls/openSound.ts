import type { AppNavigation } from '@/Core/Navigation/routes'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** A picture for a video's sound: its cover, its owner's picture or the video's thumbnail. */
export const soundCover = ({ music, feelsData }: FeedItem): string | undefined =>
  music?.thumbnail || music?.owner?.image || feelsData?.videoThumbnail

/**
 * Opens the screen of a video's sound, which shows data from the post until the sound has loaded.
 */
export function openSound(navigation: AppNavigation, post: FeedItem): void {
  const { music } = post
  if (!music) return
  navigation.navigate('MusicDetailsScreen', {
    musicId: music.id,
    musicKey: music.musicKey === undefined ? undefined : String(music.musicKey),
    title: music.title,
    audioUrl: music.audioUrl,
    artist: music.owner?.name,
    cover: soundCover(post),
    status: music.status,
    owner: music.owner,
  })
}
