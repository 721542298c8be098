import { BASE_URL, FetchClient } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { accepted } from '@/Services/reply'
import { bearer, idText } from '@/Services/request'
import type { ReactionResult } from './records'

/** Posts, photos and comments take a reaction alike. `pageId`: the page that the viewer acts as. */
export const sendReaction = async (
  path: string,
  type: string | undefined,
  token?: string | null,
  pageId?: Id | null,
) =>
  accepted(
    await FetchClient.post<ReactionResult>(
      BASE_URL + path,
      { type, pageId: idText(pageId) },
      bearer(token),
      { once: true },
    ),
  )
