import { getData, storeData } from '@/Core/Storage/storage'
import { Store } from '@/Core/Store/store'
import { type ReactionMode, updateUser } from '@/Core/Store/userSlice'
import { fetchMe } from '@/Services/Users/currentUser'

const isReactionMode = (value: unknown): value is ReactionMode =>
  value === 'left' || value === 'right'

/** Takes the side of the reaction tray from the server, unless one is stored on this phone. */
export async function syncReactionMode(isCancelled: () => boolean): Promise<void> {
  try {
    const { reactionMode: offered } = await fetchMe()
    if (isCancelled() || !isReactionMode(offered)) return
    const chosen = (await getData<{ reactionMode?: unknown }>('reactionMode'))?.reactionMode
    if (!isReactionMode(chosen)) await storeData({ reactionMode: offered }, 'reactionMode')
    Store.dispatch(updateUser({ reactionMode: isReactionMode(chosen) ? chosen : offered }))
  } catch {
    // Keeps the setting of this phone; the next start tries again.
  }
}
