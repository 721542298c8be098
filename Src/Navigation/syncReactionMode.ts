import { getData, storeData } from '@/Core/Storage/storage'
import { Store } from '@/Core/Store/store'
import { type ReactionMode, updateUser } from '@/Core/Store/userSlice'
import { fetchMe } from '@/Services/Users/currentUser'

const isReactionMode = (value: unknown): value is ReactionMode =>
  value === 'left' || value === 'right'

/** Takes the side of the reaction tray from the server, unless one is stored on this phone. */
export async function syncReactionMode(isCancelled: () => boolean): Promise<void> {
  try {
    const { reactionMode: serverMode } = await fetchMe()
    if (isCancelled() || !isReactionMode(serverMode)) return
    const storedMode = (await getData<{ reactionMode?: unknown }>('reactionMode'))?.reactionMode
    if (!isReactionMode(storedMode)) await storeData({ reactionMode: serverMode }, 'reactionMode')
    Store.dispatch(
      updateUser({ reactionMode: isReactionMode(storedMode) ? storedMode : serverMode }),
    )
  } catch {
    // Keeps the setting of this phone; the next start tries again.
  }
}
