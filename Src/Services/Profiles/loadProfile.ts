import { isNotFound, type RequestError } from '@/Core/Network'
import { recordIn, wordOf } from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { fetchPage } from '@/Services/Pages/pages'
import { relationFields, resolveRelationshipState } from '@/Services/Relations/relation'
import { learnRelation } from '@/Services/Relations/relations'
import { searchFor } from '@/Services/Search/search'
import { fetchUserProfile } from '@/Services/Users/profile'

class NotThere extends Error {}

/** Resolves to `null` if the profile does not exist; throws every other error. */
async function unlessGone<T>(load: () => Promise<T>): Promise<T | null> {
  try {
    return await load()
  } catch (error) {
    if (isNotFound(error) || error instanceof NotThere) return null
    throw error
  }
}

const cleaned = (identifier?: Id) =>
  String(identifier ?? '')
    .trim()
    .replace(/^@+/, '')

const saysSomething = (value: unknown) =>
  Array.isArray(value) ? value.length > 0 : value === false || Boolean(value)

/** Merges two records of a person. `above` wins, except where its value is null, 0 or empty. */
export const laidOver = (below: AnyRecord, above: AnyRecord): AnyRecord => ({
  ...above,
  ...below,
  ...Object.fromEntries(Object.entries(above).filter(([, value]) => saysSomething(value))),
})

const isId = (value: unknown): value is Id => typeof value === 'number' || Boolean(value)

/** Finds a person by numeric id, `user_id` or user name, with or without "@". */
async function resolveUserIdentifier(identifier: Id | undefined) {
  const name = cleaned(identifier)
  if (!name) throw new NotThere('Missing user identifier')
  const response = recordIn(await fetchUserProfile(name))
  const userData = isRecord(response.user) ? response.user : response
  const ids = [userData.user_id, response.user_id, userData.id, response.id]
  const id = ids.find(isId)
  if (id === undefined) throw new NotThere('User not found')
  return { response, userData, resolvedUserId: String(id) }
}

/** A person with the viewer's relation to them; `null` if the person does not exist. */
export async function loadPerson(identifier: Id): Promise<AnyRecord | null> {
  const found = await unlessGone(() => resolveUserIdentifier(identifier))
  if (!found) return null
  const { response, userData, resolvedUserId: userId } = found
  const relation = resolveRelationshipState(response)
  learnRelation({ userId }, relation)
  // Some replies have the person in `user`, and the viewer's relation to them next to it.
  const { user: _, ...beside } = response
  return { ...laidOver(beside, userData), ...relationFields(relation) }
}

const idOf = (page: AnyRecord) => [page.page_id, page.id, page.pageId].find(isId)

/** Searches for a page. Only an exact match counts: the search also returns similar pages. */
async function findPage(name: string): Promise<Id | undefined> {
  const { found } = await searchFor('pages', name, 1)
  return found.pages?.find(({ id, username }) =>
    [username, id].some((text) => wordOf(text) === wordOf(name)),
  )?.id
}

async function pageAt(identifier: Id) {
  const page: unknown = await fetchPage(identifier)
  if (!isRecord(page) || idOf(page) === undefined) throw new NotThere('Page not found')
  return { page, resolvedPageId: String(idOf(page)) }
}

/** Finds a page by numeric id, `page_id` or user name. */
async function resolvePageIdentifier(identifier: Id | undefined) {
  const name = cleaned(identifier)
  if (!name) throw new NotThere('Missing page identifier')
  try {
    return await pageAt(name)
  } catch (error) {
    const hasAnswer = error instanceof NotThere || (error as RequestError).statusCode !== undefined
    if (!hasAnswer || /^\d+$/.test(name)) throw error
  }
  const id = await findPage(name)
  if (id === undefined) throw new NotThere('Page not found')
  return pageAt(id)
}

/** A page, with whether the viewer follows it; `null` if the page does not exist. */
export async function loadPage(identifier: Id): Promise<AnyRecord | null> {
  const found = await unlessGone(() => resolvePageIdentifier(identifier))
  if (!found) return null
  const { page } = found
  learnRelation({ pageId: String(page.id ?? page.page_id) }, resolveRelationshipState(page))
  return page
}
