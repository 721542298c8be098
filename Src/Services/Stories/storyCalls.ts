import { API_ENDPOINTS } from '@/Core/Network'
import { resolveImageUrl } from '@/Core/Network/addresses'
import { isRecord } from '@/Core/records'
import { currentToken } from '@/Core/Session/token'
import { textOf } from '@/Services/Posts/reading'
import type { ReactionType } from '@/Services/Posts/records'
import { server } from '@/Services/server'

const { stories } = API_ENDPOINTS
const GROUPS = 20

/** The groups as the server sends them: what the phone keeps passes the same mapper. */
export async function fetchStories(): Promise<unknown[]> {
  const reply = await server.get<{ stories?: unknown }>(stories.base, currentToken(), {
    page: 1,
    limit: GROUPS,
  })
  const groups = reply.responseObject?.stories
  return Array.isArray(groups) ? groups : []
}

/** The server counts each person once. */
export const reportStoryView = (storyId: string) =>
  server.post(stories.view(storyId), currentToken(), {}, { repeatable: true })

/** The latest one counts. */
export const reactToStory = (storyId: string, type: ReactionType) =>
  server.post(
    stories.reaction(storyId),
    currentToken(),
    { reaction_type: type },
    { repeatable: true },
  )

export const deleteStory = (storyId: string) =>
  server.delete(stories.delete(storyId), currentToken())

export interface StoryWatcher {
  key: string
  userId: string
  name: string
  image: string
  /** In capitals; empty for a view. */
  reaction: string
}

function mapWatchers(list: unknown): StoryWatcher[] {
  return (Array.isArray(list) ? list : []).filter(isRecord).map((entry, at) => {
    const user = isRecord(entry.user) ? entry.user : {}
    const userId = textOf(entry.user_id ?? user.user_id)
    return {
      key: userId || textOf(entry.reacted_at ?? entry.viewed_at) || String(at),
      userId,
      name: textOf(user.name),
      image: resolveImageUrl(user.image),
      reaction: textOf(entry.reaction_type).trim().toUpperCase(),
    }
  })
}

export interface StoryInsights {
  viewers: StoryWatcher[]
  reactions: StoryWatcher[]
}

/** Who saw a story and who reacted to it; for its owner alone. */
export async function fetchStoryInsights(storyId: string): Promise<StoryInsights> {
  const [viewers, reactions] = await Promise.all(
    [stories.viewers(storyId), stories.reactions(storyId)].map(async (path) =>
      mapWatchers((await server.get(path, currentToken())).responseObject),
    ),
  )
  return { viewers: viewers ?? [], reactions: reactions ?? [] }
}
