import type { ActivePage } from '@/Core/ActiveProfile/ActiveProfile'
import { resolveImageUrl } from '@/Core/Network'
import { personId } from '@/Core/person'
import type { AnyRecord } from '@/Core/records'
import { takeOwnPerson } from '@/Core/Session/ownPerson'
import { mmkvGetData } from '@/Core/Storage/authStorage'
import { cacheProfile, getCachedProfile } from '@/Core/Storage/caches/profiles'
import type { AuthSession } from '@/Core/Storage/storage.types'
import { Store } from '@/Core/Store/store'
import type { CurrentUserProfile, PageRecord } from '@/Core/types'
import { changeFace } from '@/Services/Posts/lists/listChanges'
import { changeInLists } from '@/Services/Posts/lists/postLists'
import { authorKey } from '@/Services/Posts/reading/postAuthor'
import { fetchMe, patchFetchMeCache } from '@/Services/Users/currentUser'
import { justSaved } from '@/Services/Users/justSaved'
import { laidOver, loadPage, loadPerson } from './loadProfile'
import { profileOf, rightsIn } from './profile'

/** Whom the signed-in person acts as: themselves, or one of their pages. */
type OwnIdentity = { page?: undefined } | { page: Pick<ActivePage, 'id' | 'page_id'> }

const pageKey = ({ id, page_id }: Pick<ActivePage, 'id' | 'page_id'>) => String(page_id ?? id)

/** The key of the person or page in the caches of profiles and their posts. */
export const ownScope = ({ page }: OwnIdentity): string => (page ? `page:${pageKey(page)}` : 'me')

/** The person's own record, completed with fields that only their public record has. */
async function loadMe(): Promise<AnyRecord | null> {
  const known = personId(Store.getState().user.user)
  const [me, person] = await Promise.all([
    fetchMe({ force: true }),
    known ? loadPerson(known).catch(() => null) : null,
  ])
  // The person's own record wins; values that it lacks come from the public one.
  return me.person ? laidOver({ ...person }, { ...me.person }) : person
}

export async function loadOwnProfile({ page }: OwnIdentity): Promise<AnyRecord | null> {
  const record = await (page ? loadPage(pageKey(page)) : loadMe())
  return record && { ...record, ...justSaved(page && { isPage: true, key: pageKey(page) }) }
}

/** The stored profile, without pictures that are still being uploaded; `null` if there is none. */
export const storedOwnProfile = (identity: OwnIdentity): AnyRecord | null =>
  getCachedProfile(ownScope(identity)) ??
  (identity.page ? null : ((mmkvGetData<AuthSession>('user')?.user ?? null) as AnyRecord | null))

/** Stores the person's new record, so that all screens show it, also after a restart. */
export async function keepOwnPerson(record: AnyRecord): Promise<void> {
  const person = record as CurrentUserProfile
  cacheProfile('me', record)
  patchFetchMeCache(person)
  await takeOwnPerson(person)
}

/** Updates the author's name and picture on posts that are already loaded. */
export function showOnOwnPosts(record: AnyRecord, isPage: boolean): void {
  const { key, pageNumber, name, image, isVerified } = profileOf(record, isPage)
  if (!name) return
  const author = authorKey(isPage ? { pageId: pageNumber } : { userId: key })
  const face = { name, image: resolveImageUrl(image), is_verified: isVerified }
  changeInLists((posts) => changeFace(posts, author, face))
}

/** The fields of a page's record that are needed to act as the page. */
export const activePageOf = (page: PageRecord): ActivePage => ({
  id: page.id,
  page_id: page.page_id,
  name: page.name,
  username: page.username,
  category: page.category,
  image: page.image ?? null,
  is_verified: page.is_verified,
  ...((page.isOwner || page.currentUserAccess) && { rights: rightsIn({ ...page }) }),
})

/** The page updated from a newer record; the same object if nothing has changed. */
export function renewedPage(page: ActivePage, record: object): ActivePage {
  const now = { ...page, ...activePageOf({ ...page, ...record } as PageRecord) }
  return JSON.stringify(now) === JSON.stringify(page) ? page : now
}
