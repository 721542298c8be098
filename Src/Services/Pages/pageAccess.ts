import { API_ENDPOINTS } from '@/Core/Network'
import { personId } from '@/Core/person'
import { isRecord } from '@/Core/records'
import type { Id, PageAccessGrant, PagePermissions } from '@/Core/types'
import { server } from '@/Services/server'

type Token = string | null | undefined

export type GrantStatus = PageAccessGrant['status']

/** Those who may act for a page, were invited to, or no longer may. */
export async function fetchPageAccess(
  pageId: Id,
  filter: { status?: GrantStatus; searchTerm?: string },
  token: Token,
) {
  const path = API_ENDPOINTS.pages.access(pageId)
  const reply = await server.get<PageAccessGrant[]>(path, token, { ...filter })
  const { responseObject } = reply
  const grants = Array.isArray(responseObject)
    ? responseObject.filter((grant) => isRecord(grant) && personId(grant.user))
    : []
  return { ...reply, responseObject: grants }
}

export const invitePageAccess = async (
  pageId: Id,
  targetUserId: Id,
  permissions: PagePermissions,
  token: Token,
) =>
  server.post<PageAccessGrant>(API_ENDPOINTS.pages.inviteAccess(pageId), token, {
    targetUserId,
    ...permissions,
  })

export const updatePageAccess = async (
  pageId: Id,
  userId: Id,
  changes: PagePermissions & { status: GrantStatus },
  token: Token,
) => server.patch<PageAccessGrant>(API_ENDPOINTS.pages.updateAccess(pageId, userId), token, changes)

/** The invited person's answer; the invitation's notice names it as `page_role_id`. */
export const respondToPageAccess = async (grantId: Id, action: 'ACCEPT' | 'REJECT', token: Token) =>
  server.post<PageAccessGrant>(API_ENDPOINTS.pages.respondAccess(grantId), token, { action })
