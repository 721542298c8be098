import { getData, storeData } from '@/Core/Storage/storage'
import { changeTheme } from '@/Core/Store/settingsSlice'
import { type AppDispatch, Store } from '@/Core/Store/store'
import { type Appearance, type UserState, updateUser } from '@/Core/Store/userSlice'

type Preferences = Pick<UserState, 'autoplayEnabled' | 'storyStyle' | 'reactionMode'>

/** Loads the preferences stored on this phone into the Redux store, at each start and sign-in. */
export async function restorePreferences(dispatch: AppDispatch): Promise<void> {
  const autoplay = await getData<{ autoplayEnabled?: unknown }>('autoplay')
  if (autoplay) dispatch(updateUser({ autoplayEnabled: Boolean(autoplay.autoplayEnabled) }))
  const storyStyle = (await getData<{ storyStyle?: unknown }>('storyStyle'))?.storyStyle
  if (storyStyle === 'circle' || storyStyle === 'portrait') dispatch(updateUser({ storyStyle }))
  const reactionMode = (await getData<{ reactionMode?: unknown }>('reactionMode'))?.reactionMode
  if (reactionMode === 'left' || reactionMode === 'right') dispatch(updateUser({ reactionMode }))
}

/** Applies a preference at once and stores it for the next start. */
export function setPreference<Name extends keyof Preferences>(
  name: Name,
  value: Preferences[Name],
): void {
  const record = { [name]: value }
  Store.dispatch(updateUser(record))
  void storeData(record, name === 'autoplayEnabled' ? 'autoplay' : name)
}

export function setAppearance(theme: Appearance): void {
  Store.dispatch(changeTheme(theme))
  Store.dispatch(updateUser({ theme }))
  void storeData({ theme }, 'theme')
}
