import { getData, storeData } from '@/Core/Storage/storage'
import { Store } from '@/Core/Store/store'
import { type ReactionMode, updateUser } from '@/Core/Store/userSlice'
import { appLockChanges, syncAppLock } from '@/Services/AppLock/appLock'
import { fetchMe } from '@/Services/Users/currentUser'

const isReactionMode = (value: unknown): value is ReactionMode =>
  value === 'left' || value === 'right'

/**
 * What the server knows of the account: whether a PIN protects it, and the side of the reaction
 * tray, for which the choice made on this phone wins.
 */
export async function syncAppLockFromMe(isCancelled: () => boolean): Promise<void> {
  try {
    const changesThen = appLockChanges()
    const { person: me, reactionMode: offered } = await fetchMe()
    if (isCancelled()) return
    if (me) syncAppLock(me, changesThen)
    if (!isReactionMode(offered)) return
    const chosen = (await getData<{ reactionMode?: unknown }>('reactionMode'))?.reactionMode
    if (!isReactionMode(chosen)) await storeData({ reactionMode: offered }, 'reactionMode')
    Store.dispatch(updateUser({ reactionMode: isReactionMode(chosen) ? chosen : offered }))
  } catch {
    // Both stay as they are on this phone until the next start.
  }
}
