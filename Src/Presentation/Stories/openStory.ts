/*
 * Looks up the group of a story by the story's id and shows it in the viewer as a list of one
 * group. A toast appears instead if there is no group or the lookup throws.
 */
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { extractApiErrorMessage } from '@/Core/Network'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { showToast } from '@/Platform/dialogs/toast'
import { translator } from '@/Presentation/Translations/translator'
import { findStoryGroup } from '@/Services/Stories/findStory'

/** Opens a story that is known by its id alone. It lives for a day, so it may be gone. */
export async function openStory(storyId: string): Promise<void> {
  const session = sessionNumber()
  const t = translator.texts()
  try {
    const group = await findStoryGroup(storyId)
    // The number was read before the wait: if it differs now, the result belongs to an earlier
    // session and is dropped without a toast.
    if (session !== sessionNumber() || !appNavigationRef.isReady()) return
    if (!group) return showToast({ title: t('notificationScreen.storyOver') })
    appNavigationRef.navigate('MainApp', {
      screen: 'FeedStack',
      params: {
        screen: 'StoryViewScreen',
        params: { storyGroups: [group], initialGroupIndex: 0 },
        initial: false,
      },
    })
  } catch (error) {
    if (session !== sessionNumber()) return
    showToast({ title: extractApiErrorMessage(error), preset: 'error' })
  }
}
