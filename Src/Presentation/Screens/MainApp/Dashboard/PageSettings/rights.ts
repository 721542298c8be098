import type { PagePermissions } from '@/Core/types'

export const RIGHTS = [
  'full_access',
  'can_manage_messages',
  'can_create_posts',
  'can_manage_comments',
] as const

/** What a new invitation offers. */
export const INVITATION: PagePermissions = {
  full_access: false,
  can_manage_messages: true,
  can_create_posts: false,
  can_manage_comments: false,
}

/** Full access includes the other three; changing one of those ends it. */
export function withRights(
  held: PagePermissions,
  changes: Partial<PagePermissions>,
): PagePermissions {
  if (changes.full_access) {
    return {
      full_access: true,
      can_manage_messages: true,
      can_create_posts: true,
      can_manage_comments: true,
    }
  }
  const changesOne = Object.keys(changes).some((right) => right !== 'full_access')
  return { ...held, ...(changesOne && { full_access: false }), ...changes }
}
