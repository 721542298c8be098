import type { AppNavigation } from '@/Core/Navigation/routes'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** The picture of a video's sound; the video itself when it has none. */
export const soundCover = ({ music, feelsData }: FeedItem): string | undefined =>
  music?.thumbnail || music?.owner?.image || feelsData?.videoThumbnail

/** Opens the sound of a video, beginning with what its post says of it. */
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
