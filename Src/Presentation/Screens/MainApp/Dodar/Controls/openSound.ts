import type { AppNavigation } from '@/Core/Navigation/routes'
import type { FeedItem } from '@/Services/Posts/records'

/** Opens the sound of a video, beginning with what its post says of it. */
export function openSound(navigation: AppNavigation, { music, feelsData }: FeedItem): void {
  if (!music) return
  navigation.navigate('MusicDetailsScreen', {
    musicId: music.id,
    musicKey: music.musicKey === undefined ? undefined : String(music.musicKey),
    title: music.title,
    audioUrl: music.audioUrl,
    artist: music.owner?.name,
    cover: music.thumbnail || music.owner?.image || feelsData?.videoThumbnail,
    status: music.status,
    owner: music.owner,
  })
}
