import { isNotFound, type RequestError } from '@/Core/Network'
import { lowerCaseText, recordOrEmpty } from '@/Core/parsers'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { fetchPage } from '@/Services/Pages/pages'
import { relationFields, resolveRelationshipState } from '@/Services/Relations/relation'
import { storeServerRelation } from '@/Services/Relations/relations'
import { searchFor } from '@/Services/Search/search'
import { fetchUserProfile } from '@/Services/Users/profile'

class NotFoundError extends Error {}

/** Resolves to `null` if the profile does not exist; throws every other error. */
async function nullIfNotFound<T>(load: () => Promise<T>): Promise<T | null> {
  try {
    return await load()
  } catch (error) {
    if (isNotFound(error) || error instanceof NotFoundError) return null
    throw error
  }
}

const normalizeIdentifier = (identifier?: Id) =>
  String(identifier ?? '')
    .trim()
    .replace(/^@+/, '')

const hasValue = (value: unknown) =>
  Array.isArray(value) ? value.length > 0 : value === false || Boolean(value)

/** Merges two records of a person. `preferred` wins, except where its value is null, 0 or empty. */
export const mergeRecords = (base: AnyRecord, preferred: AnyRecord): AnyRecord => ({
  ...preferred,
  ...base,
  ...Object.fromEntries(Object.entries(preferred).filter(([, value]) => hasValue(value))),
})

const isId = (value: unknown): value is Id => typeof value === 'number' || Boolean(value)

/** Finds a person by numeric id, `user_id` or user name, with or without "@". */
async function resolveUserIdentifier(identifier: Id | undefined) {
  const name = normalizeIdentifier(identifier)
  if (!name) throw new NotFoundError('Missing user identifier')
  const response = recordOrEmpty(await fetchUserProfile(name))
  const userData = isRecord(response.user) ? response.user : response
  const ids = [userData.user_id, response.user_id, userData.id, response.id]
  const id = ids.find(isId)
  if (id === undefined) throw new NotFoundError('User not found')
  return { response, userData, resolvedUserId: String(id) }
}

/** A person with the viewer's relation to them; `null` if the person does not exist. */
export async function loadPerson(identifier: Id): Promise<AnyRecord | null> {
  const result = await nullIfNotFound(() => resolveUserIdentifier(identifier))
  if (!result) return null
  const { response, userData, resolvedUserId: userId } = result
  const relation = resolveRelationshipState(response)
  storeServerRelation({ userId }, relation)
  // Some responses have the person in `user`, and the viewer's relation to them next to it.
  const { user: _, ...otherFields } = response
  return { ...mergeRecords(otherFields, userData), ...relationFields(relation) }
}

const pageIdOf = (page: AnyRecord) => [page.page_id, page.id, page.pageId].find(isId)

/** Searches for a page. Only an exact match counts: the search also returns similar pages. */
async function findPageId(name: string): Promise<Id | undefined> {
  const { found } = await searchFor('pages', name, 1)
  return found.pages?.find(({ id, username }) =>
    [username, id].some((text) => lowerCaseText(text) === lowerCaseText(name)),
  )?.id
}

async function fetchExistingPage(identifier: Id) {
  const page: unknown = await fetchPage(identifier)
  if (!isRecord(page) || pageIdOf(page) === undefined) throw new NotFoundError('Page not found')
  return { page, resolvedPageId: String(pageIdOf(page)) }
}

/** Finds a page by numeric id or `page_id`, else searches for one with this user name. */
async function resolvePageIdentifier(identifier: Id | undefined) {
  const name = normalizeIdentifier(identifier)
  if (!name) throw new NotFoundError('Missing page identifier')
  try {
    return await fetchExistingPage(name)
  } catch (error) {
    const hasResponse =
      error instanceof NotFoundError || (error as RequestError).statusCode !== undefined
    if (!hasResponse || /^\d+$/.test(name)) throw error
  }
  const id = await findPageId(name)
  if (id === undefined) throw new NotFoundError('Page not found')
  return fetchExistingPage(id)
}

/** A page, with whether the viewer follows it; `null` if the page does not exist. */
export async function loadPage(identifier: Id): Promise<AnyRecord | null> {
  const result = await nullIfNotFound(() => resolvePageIdentifier(identifier))
  if (!result) return null
  const { page } = result
  storeServerRelation({ pageId: String(page.id ?? page.page_id) }, resolveRelationshipState(page))
  return page
}
