import type { ActivePage } from '@/Core/ActiveProfile/ActiveProfile'
import { resolveImageUrl } from '@/Core/Network'
import { personId } from '@/Core/person'
import type { AnyRecord } from '@/Core/records'
import { mergeCurrentUser } from '@/Core/Session/ownPerson'
import { mmkvGetData } from '@/Core/Storage/authStorage'
import { cacheProfile, getCachedProfile } from '@/Core/Storage/caches/profiles'
import type { AuthSession } from '@/Core/Storage/storage.types'
import { Store } from '@/Core/Store/store'
import type { CurrentUserProfile, PageRecord } from '@/Core/types'
import { changeAuthorProfile } from '@/Services/Posts/lists/listChanges'
import { changeInLists } from '@/Services/Posts/lists/postLists'
import { authorKey } from '@/Services/Posts/reading/postAuthor'
import { fetchMe, patchFetchMeCache } from '@/Services/Users/currentUser'
import { recentlySavedFields } from '@/Services/Users/justSaved'
import { loadPage, loadPerson, mergeRecords } from './loadProfile'
import { parseProfile, readPermissions } from './profile'

/** Whom the signed-in person acts as: themselves, or one of their pages. */
type ActorProfile = { page?: undefined } | { page: Pick<ActivePage, 'id' | 'page_id'> }

const pageKey = ({ id, page_id }: Pick<ActivePage, 'id' | 'page_id'>) => String(page_id ?? id)

/** The key of the person or page in the caches of profiles and their posts. */
export const profileCacheKey = ({ page }: ActorProfile): string =>
  page ? `page:${pageKey(page)}` : 'me'

/** The person's own record, completed with fields that only their public record has. */
async function loadCurrentUser(): Promise<AnyRecord | null> {
  const userId = personId(Store.getState().user.user)
  const [me, person] = await Promise.all([
    fetchMe({ force: true }),
    userId ? loadPerson(userId).catch(() => null) : null,
  ])
  // The person's own record wins; values that it lacks come from the public one.
  return me.person ? mergeRecords({ ...person }, { ...me.person }) : person
}

export async function loadOwnProfile({ page }: ActorProfile): Promise<AnyRecord | null> {
  const record = await (page ? loadPage(pageKey(page)) : loadCurrentUser())
  return (
    record && { ...record, ...recentlySavedFields(page && { isPage: true, key: pageKey(page) }) }
  )
}

/** The stored profile, without pictures that are still being uploaded; `null` if there is none. */
export const cachedOwnProfile = (identity: ActorProfile): AnyRecord | null =>
  getCachedProfile(profileCacheKey(identity)) ??
  (identity.page ? null : ((mmkvGetData<AuthSession>('user')?.user ?? null) as AnyRecord | null))

/** Stores the person's new record, so that all screens show it, also after a restart. */
export async function saveCurrentUser(record: AnyRecord): Promise<void> {
  const user = record as CurrentUserProfile
  cacheProfile('me', record)
  patchFetchMeCache(user)
  await mergeCurrentUser(user)
}

/** Updates the author's name and picture on posts that are already loaded. */
export function updateOwnPosts(record: AnyRecord, isPage: boolean): void {
  const { key, numericPageId, name, image, isVerified } = parseProfile(record, isPage)
  if (!name) return
  const author = authorKey(isPage ? { pageId: numericPageId } : { userId: key })
  const profile = { name, image: resolveImageUrl(image), is_verified: isVerified }
  changeInLists((posts) => changeAuthorProfile(posts, author, profile))
}

/** The fields of a page's record that are needed to act as the page. */
export const toActivePage = (page: PageRecord): ActivePage => ({
  id: page.id,
  page_id: page.page_id,
  name: page.name,
  username: page.username,
  category: page.category,
  image: page.image ?? null,
  is_verified: page.is_verified,
  ...((page.isOwner || page.currentUserAccess) && { rights: readPermissions({ ...page }) }),
})

/** The page updated from a newer record; the same object if nothing has changed. */
export function mergePage(page: ActivePage, record: object): ActivePage {
  const merged = { ...page, ...toActivePage({ ...page, ...record } as PageRecord) }
  return JSON.stringify(merged) === JSON.stringify(page) ? page : merged
}
