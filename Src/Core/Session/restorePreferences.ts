import { getData } from '@/Core/Storage/storage'
import type { AppDispatch } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'

/** What was set on this phone outlives a sign-out, which takes it from the store of the app. */
export async function restorePreferences(dispatch: AppDispatch): Promise<void> {
  const autoplay = await getData<{ autoplayEnabled?: unknown }>('autoplay')
  if (autoplay) dispatch(updateUser({ autoplayEnabled: Boolean(autoplay.autoplayEnabled) }))
  const storyStyle = (await getData<{ storyStyle?: unknown }>('storyStyle'))?.storyStyle
  if (storyStyle === 'circle' || storyStyle === 'portrait') dispatch(updateUser({ storyStyle }))
  const reactionMode = (await getData<{ reactionMode?: unknown }>('reactionMode'))?.reactionMode
  if (reactionMode === 'left' || reactionMode === 'right') dispatch(updateUser({ reactionMode }))
}
