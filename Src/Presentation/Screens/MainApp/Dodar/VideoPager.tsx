import { type ReactElement, startTransition, useEffect, useState } from 'react'
import type { WithActor } from '@/Core/Navigation/routes'
import { cacheFeels, trackWatchedFeelIds } from '@/Core/Storage/caches/feels'
import { Pages } from '@/Platform/lists/Pages'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { withActor } from '@/Presentation/Profile/withActor'
import {
  dropFirst,
  keysWithPlayer,
  type VideoPosition,
  videoId,
  videosAround,
} from '@/Services/Dodar/videoList'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'
import { getNetworkQuality, isNetworkMetered } from '@/Services/networkQuality'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { FeelsVideoCard } from './FeelsVideoCard'
import { createPagerStore, type Pager, PagerContext } from './pagerStore'
import type { VideoList } from './useVideoList'

interface VideoPagerProps {
  list: VideoList
  /** The actor for this video, if it differs from the screen's. */
  actorFor(post: FeelEntry): WithActor['actsAs']
  callbacks: PostCallbacks
  mayPlay: boolean
  /** Cache the videos around the current one for the next start of the app. */
  shouldCache: boolean
  onRefresh(): void
  openSheet: Pager['openSheet']
  empty: ReactElement
  footer?: ReactElement
}

/** The next page loads when only this many videos are left. */
const NEXT_PAGE_AT = 8

/** Swipes through videos. A new list needs a new `key`, or it would not start at the top. */
export function VideoPager(props: VideoPagerProps) {
  const { list, actorFor, callbacks, mayPlay, shouldCache, openSheet } = props
  const { rows } = list
  const [position, setPosition] = useState<VideoPosition>({ index: 0 })
  const [keysWithFrame, setKeysWithFrame] = useState<readonly string[]>([])
  const [store] = useState(createPagerStore)
  const nearbyKeys = keysWithPlayer(rows, position)
  // No other video loads until the one in view has its first frame.
  const hasFirstFrame = nearbyKeys[0] !== undefined && keysWithFrame.includes(nearbyKeys[0])
  const { maxPlayers, isMetered } = useNetwork(position.key)
  const playerKeys = mayPlay ? nearbyKeys.slice(0, hasFirstFrame ? maxPlayers : 1) : []
  useEffect(() => store.change({ playerKeys }), [store, playerKeys])
  useEffect(() => store.change({ isNetworkMetered: isMetered }), [store, isMetered])

  const keyInView = position.key
  useEffect(() => {
    if (shouldCache && rows.length) cacheFeels(videosAround(rows, keyInView))
  }, [shouldCache, rows, keyInView])

  return (
    <PagerContext
      value={{
        store,
        openSheet,
        onFrameChange: (key, hasFrame) =>
          setKeysWithFrame((keys) => {
            if (keys.includes(key) === hasFrame) return keys
            return hasFrame ? [...keys, key] : keys.filter((item) => item !== key)
          }),
        onVideoUnavailable: (key) =>
          list.change((videos) => videos.filter((video) => getFeedItemStableKey(video) !== key)),
      }}
    >
      <Pages<FeelEntry>
        testID="dodar-pages"
        data={rows}
        keyOf={getFeedItemStableKey}
        renderPage={(post) => {
          const actsAs = actorFor(post)
          return withActor(
            actsAs,
            <FeelsVideoCard post={post} actsAs={actsAs} callbacks={callbacks} />,
          )
        }}
        onHalfVisible={(key) => {
          store.change({ keyInView: key })
          list.setInView(key)
        }}
        onPage={(key, index) => {
          // In a transition, so that this re-render does not make the playing video stutter.
          startTransition(() => setPosition({ key, index }))
          const watched = rows.find((video) => getFeedItemStableKey(video) === key)
          if (watched) trackWatchedFeelIds([videoId(watched)])
        }}
        onDragStart={() => store.change({ isPagingGestureActive: true })}
        onDragEnd={() => {
          store.change({ isPagingGestureActive: false })
          list.change((videos) => dropFirst(videos, store.read().keyInView))
        }}
        onEnd={list.more}
        endAt={NEXT_PAGE_AT}
        refreshing={list.phase === 'refreshing'}
        onRefresh={props.onRefresh}
        empty={props.empty}
        footer={props.footer}
      />
    </PagerContext>
  )
}

/** `maxPlayers`: three videos get a player, but on a slow network only the one in view. */
function useNetwork(videoKey: string | undefined): { maxPlayers: number; isMetered: boolean } {
  const [isSlow, setSlow] = useState(false)
  const [isMetered, setMetered] = useState(true)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the network is checked at each video
  useEffect(() => {
    void getNetworkQuality().then((quality) => setSlow(quality === 'low'))
    void isNetworkMetered().then(setMetered)
  }, [videoKey])
  return { maxPlayers: isSlow ? 1 : 3, isMetered }
}
