export type Page = {
  id: number
  page_id: string
  username: string
  name: string
  category: string
  image?: string
  bio?: string
  website?: string
  location?: string
  latitude?: number
  longitude?: number
  cover_photos: string[]
  created_at: string
  social_links: { platform: string; url: string }[]
  is_verified: boolean
  /** `id` of the person it belongs to. */
  owner: number
  followers: Set<number>
  /** Added to the real counts: sample pages can show large numbers without as many records. */
  extraCounts: { followers: number; likes: number; posts: number }
}

export const rightNames = [
  'full_access',
  'can_manage_messages',
  'can_create_posts',
  'can_manage_comments',
] as const
export type Right = (typeof rightNames)[number]
export type Rights = Record<Right, boolean>

/** An invitation to help with a page, and the rights that it gives once it is accepted. */
export type PageGrant = {
  id: number
  page: number
  person: number
  invitedBy: number
  status: 'PENDING' | 'ACCEPTED' | 'REJECTED'
  rights: Rights
}

export const allRights: Rights = {
  full_access: true,
  can_manage_messages: true,
  can_create_posts: true,
  can_manage_comments: true,
}

export const noRights: Rights = {
  full_access: false,
  can_manage_messages: false,
  can_create_posts: false,
  can_manage_comments: false,
}

export type NewPageFields = Partial<Page> &
  Pick<Page, 'id' | 'page_id' | 'username' | 'name' | 'owner'>

export function newPage(fields: NewPageFields, now: string): Page {
  return {
    category: 'Community',
    cover_photos: [],
    created_at: now,
    social_links: [],
    is_verified: false,
    followers: new Set(),
    extraCounts: { followers: 0, likes: 0, posts: 0 },
    ...fields,
  }
}
