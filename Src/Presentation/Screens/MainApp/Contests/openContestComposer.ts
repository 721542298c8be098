import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { requireSignIn } from '@/Presentation/Relations/act'
import type { Contest } from '@/Services/Contests/contest'

type Entered = Pick<Contest, 'id' | 'title' | 'coverImage' | 'allowedTypes'>

/** Opens what makes the kind of post that the contest takes. */
export function openContestComposer({ id, title, coverImage, allowedTypes }: Entered): void {
  if (!requireSignIn() || !appNavigationRef.isReady()) return
  const entry = {
    contestId: id,
    contestTitle: title,
    contestCoverImage: coverImage,
    contestAllowedTypes: allowedTypes,
  }
  if (allowedTypes === 'VIDEO') {
    const params = { screen: 'AddPostScreen', params: entry } as const
    return void appNavigationRef.navigate(
      'MainApp',
      { screen: 'CreateFeelsStack', params },
      { pop: true },
    )
  }
  // It lies over the contest, so that the way back leads there.
  appNavigationRef.navigate(
    'CreatePostStack',
    allowedTypes === 'FLICK'
      ? { screen: 'FlickRecordScreen', params: entry }
      : {
          screen: 'CreatePostScreen',
          params: { ...entry, launchCameraOnOpen: allowedTypes === 'PHOTO' },
        },
  )
}
