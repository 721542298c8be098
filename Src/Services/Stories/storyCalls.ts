import { API_ENDPOINTS } from '@/Core/Network'
import { resolveImageUrl } from '@/Core/Network/baseUrls'
import { listOrEmpty, parseName, recordOrEmpty, textOrEmpty } from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { updateRawStories } from '@/Core/Storage/caches/stories'
import type { Id } from '@/Core/types'
import type { ReactionType } from '@/Services/Posts/reading/records'
import { server } from '@/Services/server'

const { stories } = API_ENDPOINTS
const REPEATABLE = { repeatable: true }

/** The ids of stories deleted from here. A list that was requested before still has them. */
const deletedIds = new Set<string>()

/** The server's raw stories, grouped by author. The cache stores them raw, too. */
export async function fetchStories({
  page = 1,
  limit = 20,
}: {
  page?: number
  limit?: number
}): Promise<unknown[]> {
  return listOrEmpty(await server.get(stories.base, { page, limit }), 'stories')
}

export const withoutDeletedStories = (groups: unknown[]): unknown[] =>
  updateRawStories(groups, (story) =>
    isRecord(story) && deletedIds.has(textOrEmpty(story.id)) ? null : story,
  )

/** Reports that a story was seen. The server counts each person once. */
export const viewStory = (storyId: Id) => server.post(stories.view(storyId), {}, REPEATABLE)

/** Sets the viewer's reaction; a new one replaces the previous one. */
export const reactToStory = (storyId: Id, type: ReactionType) =>
  server.post(stories.reaction(storyId), { reaction_type: type }, REPEATABLE)

export async function deleteStory(storyId: Id): Promise<void> {
  deletedIds.add(String(storyId))
  try {
    await server.delete(stories.delete(storyId), undefined, REPEATABLE)
  } catch (error) {
    deletedIds.delete(String(storyId))
    throw error
  }
}

export interface StoryViewerEntry {
  key: string
  userId: string
  name: string
  image: string
  /** The type of reaction in capitals; "" if the server gives none. */
  reaction: string
}

function mapViewerEntries(list: unknown): StoryViewerEntry[] {
  return (Array.isArray(list) ? list : []).filter(isRecord).map((entry, index) => {
    const user = recordOrEmpty(entry.user)
    const userId = textOrEmpty(entry.user_id ?? user.user_id)
    return {
      key: userId || textOrEmpty(entry.reacted_at ?? entry.viewed_at) || String(index),
      userId,
      name: parseName(user.name) ?? '',
      image: resolveImageUrl(user.image),
      reaction: textOrEmpty(entry.reaction_type).trim().toUpperCase(),
    }
  })
}

/** Who has seen a story. Only its owner may ask for this, and for the reactions. */
export const fetchStoryViewers = async (storyId: Id) =>
  mapViewerEntries(await server.get(stories.viewers(storyId)))

export const fetchStoryReactions = async (storyId: Id) =>
  mapViewerEntries(await server.get(stories.reactions(storyId)))
