import { getData, storeData } from '@/Core/Storage/storage'
import { Store } from '@/Core/Store/store'
import { type ReactionMode, updateUser } from '@/Core/Store/userSlice'
import { fetchMe } from '@/Services/Users/currentUser'

const isReactionMode = (value: unknown): value is ReactionMode =>
  value === 'left' || value === 'right'

/** The side of the reaction tray: the choice made on this phone wins over the server's. */
export async function syncReactionMode(token: string, isCancelled: () => boolean): Promise<void> {
  try {
    const { app_config } = await fetchMe(token, { force: true })
    const offered = app_config?.reaction_mode
    if (isCancelled() || !isReactionMode(offered)) return
    const chosen = (await getData<{ reactionMode?: unknown }>('reactionMode'))?.reactionMode
    if (!isReactionMode(chosen)) await storeData({ reactionMode: offered }, 'reactionMode')
    Store.dispatch(updateUser({ reactionMode: isReactionMode(chosen) ? chosen : offered }))
  } catch {
    // The tray stays where it is until the next start.
  }
}
