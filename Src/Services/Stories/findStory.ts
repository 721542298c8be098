import { API_ENDPOINTS } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'
import { currentToken } from '@/Core/Session/token'
import { server } from '@/Services/server'

const listIn = (value: unknown): AnyRecord[] => (Array.isArray(value) ? value.filter(isRecord) : [])

/** The stories of one person, as the server groups them, with this one among them; none: it is over. */
export async function findStoryGroup(storyId: string): Promise<AnyRecord | undefined> {
  const reply = await server.get(API_ENDPOINTS.stories.base, currentToken())
  const sent = reply.responseObject
  const groups = listIn(isRecord(sent) ? sent.stories : sent)
  return groups.find(({ stories }) => listIn(stories).some(({ id }) => String(id) === storyId))
}
