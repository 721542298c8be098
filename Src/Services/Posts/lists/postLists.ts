import { onSignOut } from '@/Core/Session/sessionTasks'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { isPost, putBack, without } from './listChanges'

type Change = (posts: FeedItem[]) => FeedItem[]
type Which = (post: FeedItem) => boolean

export interface PostList {
  change(change: Change): void
  /** The list as it was before a post or an author left it, until the server has had its say. */
  before: Map<string, FeedItem[]>
}

/**
 * The lists of posts whose screens are open, also those that lie beneath another screen. One post
 * can stand in several, and what happens to it in one has happened in all of them.
 */
const open = new Set<PostList>()

export function openPostList(list: PostList): () => void {
  open.add(list)
  return () => void open.delete(list)
}

export function changeInLists(change: Change): void {
  for (const list of open) list.change(change)
}

/** What an open list shows of the post. */
export function knownPost(key: string): FeedItem | undefined {
  let found: FeedItem | undefined
  changeInLists((posts) => {
    found ??= posts.find(isPost(key))
    return posts
  })
  return found
}

/** What the person did lately, for pages of posts that were asked for before the server knew. */
let latest: { change: Change; at: number; name?: string }[] = []
const MOST = 20
/** The server may get an action so much later than the question for a page. */
const LATE_MS = 10_000

/** For a change that can be made again to no harm, since it says how things stand in the end. */
export function settleInLists(change: Change): void {
  note(change)
  changeInLists(change)
}

function note(change: Change, name?: string): void {
  latest = [...latest, { change, name, at: Date.now() }].slice(-MOST)
}

/** `askedAt`: when the page was asked for. */
export const withLatestChanges = (posts: FeedItem[], askedAt: number): FeedItem[] =>
  latest
    .filter(({ at }) => at >= askedAt - LATE_MS)
    .reduce((changed, { change }) => change(changed), posts)

onSignOut('clear', () => {
  latest = []
})

/** `name` says later which ones are to come back. */
export function takeOutOfLists(name: string, which: Which): void {
  note((posts) => without(posts, which), name)
  for (const { change, before } of open) {
    change((posts) => {
      const rest = without(posts, which)
      if (rest !== posts) before.set(name, posts)
      return rest
    })
  }
}

export function takeBackIntoLists(name: string, which: Which): void {
  latest = latest.filter((entry) => entry.name !== name)
  for (const { change, before } of open) {
    change((posts) => putBack(posts, before.get(name) ?? [], which))
  }
}
