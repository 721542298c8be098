import { takeOwnPerson } from '@/Core/Session/ownPerson'
import { Store } from '@/Core/Store/store'
import { fetchMe } from './currentUser'
import { picturesToSend } from './keptProfile'

/** Lays what the server says of the signed-in person over what the app shows of them. */
export async function renewOwnRecord(): Promise<void> {
  const shown = Store.getState().user.user
  const me = await fetchMe().catch(() => undefined)
  const { image, cover } = await picturesToSend()
  // What has changed here meanwhile, or still has to be sent, is newer than the answer.
  const isOutdated = Store.getState().user.user !== shown || image || cover
  if (!me?.person || isOutdated) return
  await takeOwnPerson(me.person)
}
