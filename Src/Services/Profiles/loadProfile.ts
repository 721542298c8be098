import { API_ENDPOINTS, RequestError } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { fetchPage } from '@/Services/Pages/pages'
import { wordOf } from '@/Services/Posts/reading'
import { relationIn } from '@/Services/Relations/relation'
import { learnRelation } from '@/Services/Relations/relations'
import { server } from '@/Services/server'
import { fetchUserProfile } from '@/Services/Users/profile'

type Token = string | null | undefined

/** Nothing for what the server says is not there; every other failure is raised. */
async function unlessGone<T>(load: () => Promise<T>): Promise<T | null> {
  try {
    return await load()
  } catch (error) {
    if (error instanceof RequestError && error.statusCode === 404) return null
    throw error
  }
}

const cleaned = (identifier: Id) => String(identifier).trim().replace(/^@+/, '')

/** Some replies wrap the person and put what belongs to the viewer beside them. */
function flat(reply: unknown): AnyRecord | null {
  if (!isRecord(reply)) return null
  const { user, ...beside } = reply
  return isRecord(user) ? { ...beside, ...user } : reply
}

/** A person by number, `user_id` or user name, with or without "@"; nothing when there is none. */
export async function loadPerson(identifier: Id, token: Token): Promise<AnyRecord | null> {
  const name = cleaned(identifier)
  if (!name) return null
  const reply = await unlessGone(() => fetchUserProfile(name, token))
  const person = flat(reply?.responseObject ?? reply?.data)
  const userId = person?.user_id ?? person?.id
  if (!person || userId === undefined || userId === null) return null
  const relation = relationIn(reply?.responseObject ?? reply?.data)
  learnRelation({ userId: String(userId) }, relation)
  return person
}

async function pageAt(identifier: Id, token: Token): Promise<AnyRecord | null> {
  const reply = await unlessGone(() => fetchPage(identifier, token))
  const page = reply?.responseObject
  return isRecord(page) && (page.page_id ?? page.id) ? page : null
}

/** A search also gives pages that are only similar: those are not the one that was asked for. */
async function findPage(name: string, token: Token): Promise<Id | null> {
  const query = { searchTerm: name, page: 1, limit: 10 }
  const reply = await server.get<unknown>(API_ENDPOINTS.search.pages, token, query)
  const found = isRecord(reply.responseObject) ? reply.responseObject.results : []
  const isMeant = (page: unknown): page is AnyRecord =>
    isRecord(page) && [page.username, page.page_id].some((text) => wordOf(text) === wordOf(name))
  const page = Array.isArray(found) ? found.find(isMeant) : undefined
  return ((page?.page_id ?? page?.id) as Id | undefined) ?? null
}

/** A page by number, `page_id` or user name; nothing when there is none. */
export async function loadPage(identifier: Id, token: Token): Promise<AnyRecord | null> {
  const name = cleaned(identifier)
  if (!name) return null
  let page = await pageAt(name, token)
  if (!page && !/^\d+$/.test(name)) {
    const id = await findPage(name, token).catch(() => null)
    page = id === null ? null : await pageAt(id, token)
  }
  if (page) learnRelation({ pageId: String(page.id ?? page.page_id) }, relationIn(page))
  return page
}
