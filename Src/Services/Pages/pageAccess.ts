import { API_ENDPOINTS } from '@/Core/Network'
import { personId } from '@/Core/person'
import { listIn } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import type { Id, PageAccessGrant, PagePermissions } from '@/Core/types'
import { server } from '@/Services/server'

export type GrantStatus = PageAccessGrant['status']

/** Those who may act for a page, were invited to, or no longer may. */
export async function fetchPageAccess(
  pageId: Id,
  filter: { status?: GrantStatus; searchTerm?: string },
) {
  const path = API_ENDPOINTS.pages.access(pageId)
  const sent = listIn(await server.get(path, { ...filter })) as PageAccessGrant[]
  return sent.filter((grant) => isRecord(grant) && personId(grant.user))
}

export const invitePageAccess = async (
  pageId: Id,
  targetUserId: Id,
  permissions: PagePermissions,
) =>
  server.post(API_ENDPOINTS.pages.inviteAccess(pageId), {
    targetUserId,
    ...permissions,
  })

export const updatePageAccess = async (
  pageId: Id,
  userId: Id,
  changes: PagePermissions & { status: GrantStatus },
) => server.patch(API_ENDPOINTS.pages.updateAccess(pageId, userId), changes)

/** The invited person's answer; the invitation's notice names it as `page_role_id`. */
export const respondToPageAccess = async (grantId: Id, action: 'ACCEPT' | 'REJECT') =>
  server.post(API_ENDPOINTS.pages.respondAccess(grantId), { action })
