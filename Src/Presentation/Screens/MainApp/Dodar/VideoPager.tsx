import { type ReactElement, startTransition, useEffect, useState } from 'react'
import type { OnSide } from '@/Core/Navigation/routes'
import { cacheFeels, trackWatchedFeelIds } from '@/Core/Storage/caches/feels'
import { Pages } from '@/Platform/lists/Pages'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { onSide } from '@/Presentation/Profile/AsSide'
import {
  aroundPlace,
  numberOf,
  type Place,
  playersFor,
  withoutFirst,
} from '@/Services/Dodar/videoList'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'
import { getNetworkQuality, isDataPaid } from '@/Services/networkQuality'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { FeelsVideoCard } from './FeelsVideoCard'
import { createScene, type Stage, StageContext } from './stage'
import type { VideoList } from './useVideoList'

interface VideoPagerProps {
  list: VideoList
  /** The actor for this video, if it differs from the screen's. */
  sideOf(post: FeelEntry): OnSide['actsAs']
  callbacks: PostCallbacks
  mayPlay: boolean
  /** Cache the videos around the current one for the next start of the app. */
  isKept: boolean
  onRefresh(): void
  openSheet: Stage['openSheet']
  empty: ReactElement
  footer?: ReactElement
}

/** The next page loads when only this many videos are left. */
const NEXT_PAGE_AT = 8

/** Swipes through videos. A new list needs a new `key`, or it would not start at the top. */
export function VideoPager(props: VideoPagerProps) {
  const { list, sideOf, callbacks, mayPlay, isKept, openSheet } = props
  const { rows } = list
  const [place, setPlace] = useState<Place>({ index: 0 })
  const [showing, setShowing] = useState<readonly string[]>([])
  const [scene] = useState(createScene)
  const next = playersFor(rows, place)
  // No other video loads until the one in view has its first frame.
  const isSettled = next[0] !== undefined && showing.includes(next[0])
  const { most, isPaid } = useNetwork(place.key)
  const players = mayPlay ? next.slice(0, isSettled ? most : 1) : []
  useEffect(() => scene.change({ players }), [scene, players])
  useEffect(() => scene.change({ isDataPaid: isPaid }), [scene, isPaid])

  const inView = place.key
  useEffect(() => {
    if (isKept && rows.length) cacheFeels(aroundPlace(rows, inView))
  }, [isKept, rows, inView])

  return (
    <StageContext
      value={{
        scene,
        openSheet,
        onShowing: (key, isShowing) =>
          setShowing((keys) => {
            if (keys.includes(key) === isShowing) return keys
            return isShowing ? [...keys, key] : keys.filter((other) => other !== key)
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
          const actsAs = sideOf(post)
          return onSide(
            actsAs,
            <FeelsVideoCard post={post} actsAs={actsAs} callbacks={callbacks} />,
          )
        }}
        onNear={(key) => {
          scene.change({ inView: key })
          list.noteInView(key)
        }}
        onPage={(key, index) => {
          // In a transition, so that this re-render does not make the playing video stutter.
          startTransition(() => setPlace({ key, index }))
          const watched = rows.find((video) => getFeedItemStableKey(video) === key)
          if (watched) trackWatchedFeelIds([numberOf(watched)])
        }}
        onDragStart={() => scene.change({ isPagingGestureActive: true })}
        onDragEnd={() => {
          scene.change({ isPagingGestureActive: false })
          list.change((videos) => withoutFirst(videos, scene.read().inView))
        }}
        onEnd={list.more}
        endAt={NEXT_PAGE_AT}
        refreshing={list.phase === 'refreshing'}
        onRefresh={props.onRefresh}
        empty={props.empty}
        footer={props.footer}
      />
    </StageContext>
  )
}

/** `most`: how many videos get a player: three, or only the one in view on a slow network. */
function useNetwork(inView: string | undefined): { most: number; isPaid: boolean } {
  const [isSlow, setSlow] = useState(false)
  const [isPaid, setPaid] = useState(true)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the network is checked at each video
  useEffect(() => {
    void getNetworkQuality().then((quality) => setSlow(quality === 'low'))
    void isDataPaid().then(setPaid)
  }, [inView])
  return { most: isSlow ? 1 : 3, isPaid }
}
