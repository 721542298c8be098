import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import type { Contest } from '@/Services/Contests/contest'

type TargetContest = Pick<Contest, 'id' | 'title' | 'coverImage' | 'allowedTypes'>

/** Opens the composer or camera for the kind of post that the contest accepts. */
export function openContestComposer({ id, title, coverImage, allowedTypes }: TargetContest): void {
  if (!requireSignIn() || !appNavigationRef.isReady()) return
  const entryParams = {
    contestId: id,
    contestTitle: title,
    contestCoverImage: coverImage,
    contestAllowedTypes: allowedTypes,
  }
  if (allowedTypes === 'VIDEO') {
    const params = { screen: 'AddPostScreen', params: entryParams } as const
    return void appNavigationRef.navigate(
      'MainApp',
      { screen: 'CreateFeelsStack', params },
      { pop: true },
    )
  }
  // This stack opens above the current screen, so that going back returns there.
  appNavigationRef.navigate(
    'CreatePostStack',
    allowedTypes === 'FLICK'
      ? { screen: 'FlickRecordScreen', params: entryParams }
      : {
          screen: 'CreatePostScreen',
          params: { ...entryParams, launchCameraOnOpen: allowedTypes === 'PHOTO' },
        },
  )
}
