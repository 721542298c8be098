import type { Call } from '../frame/call'
import { pagesOf, readActingPage } from '../state/pages'
import { peopleOf } from '../state/people'
import type { ServerState } from '../state/serverState'

export const reactionKinds = ['LOVE', 'LIKE', 'CARE', 'HAHA', 'WOW', 'SAD', 'ANGRY'] as const
export type ReactionKind = (typeof reactionKinds)[number]

/** A person or a page. The prefix is needed, as a person and a page can have the same `id`. */
export type Actor = `person:${number}` | `page:${number}`

export const personActor = (id: number): Actor => `person:${id}`
export const pageActor = (id: number): Actor => `page:${id}`

/** The caller, or the page in `pageId`. Refuses callers who may not comment as that page. */
export function readActor(call: Call): Actor {
  const page = readActingPage(call, 'pageId', 'can_manage_comments')
  return page ? pageActor(page.id) : personActor(call.me.id)
}

/** The reactions to one post, photo or comment. Each actor has at most one. */
export class Reactions {
  private readonly kindByActor = new Map<Actor, ReactionKind>()

  constructor(
    /** Added to the counts: sample posts can have more reactions than there are sample people. */
    private readonly extraCounts: Partial<Record<ReactionKind, number>> = {},
  ) {}

  kindBy(actor: Actor | undefined): ReactionKind | undefined {
    return actor && this.kindByActor.get(actor)
  }

  /** Sets the actor's reaction; `undefined` removes it. */
  set(actor: Actor, kind: ReactionKind | undefined) {
    if (kind) this.kindByActor.set(actor, kind)
    else this.kindByActor.delete(actor)
  }

  /** Like `set`, but removes the reaction if the actor has the same one already. */
  toggle(actor: Actor, kind: ReactionKind) {
    this.set(actor, this.kindBy(actor) === kind ? undefined : kind)
  }

  list(): { actor: Actor; kind: ReactionKind }[] {
    return [...this.kindByActor].map(([actor, kind]) => ({ actor, kind })).reverse()
  }

  /** How often each reaction was given, the most frequent first. */
  counts(): { type: ReactionKind; count: number }[] {
    const counts = { ...this.extraCounts }
    for (const kind of this.kindByActor.values()) counts[kind] = (counts[kind] ?? 0) + 1
    return reactionKinds
      .map((type) => ({ type, count: counts[type] ?? 0 }))
      .filter(({ count }) => count > 0)
      .sort((a, b) => b.count - a.count)
  }

  total(): number {
    return this.counts().reduce((sum, { count }) => sum + count, 0)
  }

  summaryFor(actor: Actor) {
    const kind = this.kindBy(actor)
    return {
      liked: kind !== undefined,
      reactionType: kind ?? null,
      reactionCounts: this.counts(),
      likeCount: this.total(),
    }
  }
}

/** The actor's record: either `page` or `person` is set. */
export function resolveActor(state: ServerState, actor: Actor) {
  const [kind, id] = actor.split(':')
  const page = kind === 'page' ? pagesOf(state).pages.get(id) : undefined
  const person = page ? undefined : peopleOf(state).get(id)
  return { page, person }
}
