import type { PagePermissions } from '@/Core/types'

export const RIGHTS = [
  'full_access',
  'can_manage_messages',
  'can_create_posts',
  'can_manage_comments',
] as const

/** The default permissions of an invitation. */
export const DEFAULT_RIGHTS: PagePermissions = {
  full_access: false,
  can_manage_messages: true,
  can_create_posts: false,
  can_manage_comments: false,
}

/** Applies changes. Full access turns on all other permissions, and ends if one of them changes. */
export function applyRights(
  current: PagePermissions,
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
  const changesSingleRight = Object.keys(changes).some((right) => right !== 'full_access')
  return { ...current, ...(changesSingleRight && { full_access: false }), ...changes }
}
