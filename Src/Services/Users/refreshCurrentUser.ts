import { mergeCurrentUser } from '@/Core/Session/ownPerson'
import { Store } from '@/Core/Store/store'
import { fetchMe } from './currentUser'
import { loadUnsentPictures } from './keptProfile'

/** Updates the signed-in person in the store and in the stored session with the server's record. */
export async function refreshCurrentUser(): Promise<void> {
  const userBefore = Store.getState().user.user
  const me = await fetchMe().catch(() => undefined)
  const { image, cover } = await loadUnsentPictures()
  // Changes made here meanwhile, and pictures still to be uploaded, are newer than the response.
  const isOutdated = Store.getState().user.user !== userBefore || image || cover
  if (!me?.person || isOutdated) return
  await mergeCurrentUser(me.person)
}
