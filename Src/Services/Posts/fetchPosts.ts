import { API_ENDPOINTS, BASE_URL, FetchClient } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { accepted } from '@/Services/reply'
import { bearer, withQuery } from '@/Services/request'
import type { BackendPost } from './records'

type Token = string | null | undefined

interface Page {
  limit?: number
  offset?: number
}

export interface FeedQuery extends Page {
  type?: string
  categoryIds?: readonly Id[]
  latitude?: number
  longitude?: number
}

export interface FeelsQuery {
  limit?: number
  /** Those that the viewer has already been given. */
  excludePostIds?: readonly Id[]
}

const pageValues = ({ limit, offset }: Page) => ({
  limit: limit || undefined,
  offset: offset || undefined,
})

const fetchList = async (address: string, token: Token) =>
  accepted(await FetchClient.get<BackendPost[]>(address, bearer(token)))

export const fetchFeed = (query: FeedQuery, token: Token) =>
  fetchList(
    withQuery(BASE_URL + API_ENDPOINTS.feed.base, {
      ...pageValues(query),
      latitude: query.latitude,
      longitude: query.longitude,
      type: query.type,
      categoryIds: query.categoryIds?.join(','),
    }),
    token,
  )

const feelsOf = (path: string) => (query: FeelsQuery, token: Token) =>
  fetchList(
    withQuery(BASE_URL + path, {
      limit: query.limit || undefined,
      excludePostIds: query.excludePostIds
        ?.map((id) => String(id).trim())
        .filter(Boolean)
        .join(','),
    }),
    token,
  )

export const fetchFeelsFeed = feelsOf(API_ENDPOINTS.posts.feels)
export const fetchFollowingFeelsFeed = feelsOf(API_ENDPOINTS.posts.followingFeels)

export interface AuthorPostsQuery extends Page {
  category?: string
}

export const fetchUserPosts = async (userId: Id, query: AuthorPostsQuery, token: Token) =>
  fetchList(
    withQuery(BASE_URL + API_ENDPOINTS.posts.byUser(userId), {
      ...pageValues(query),
      category: query.category,
    }),
    token,
  )

export const fetchPagePosts = (pageId: Id, query: AuthorPostsQuery, token: Token) =>
  fetchList(
    withQuery(BASE_URL + API_ENDPOINTS.posts.base, {
      pageId,
      ...pageValues(query),
      category: query.category,
    }),
    token,
  )

/** `pageId`: the page that the viewer acts as. */
export const fetchPostById = async (postId: Id, token: Token, pageId?: Id | null) =>
  accepted(
    await FetchClient.get<BackendPost>(
      withQuery(BASE_URL + API_ENDPOINTS.posts.byId(postId), { pageId }),
      bearer(token),
    ),
  )
