import type { Id } from '@/Services/Posts/records'

export interface ContentCategory {
  id: Id
  /** Absent for a top-level category. */
  parentId?: Id | null
  name: string
  slug?: string
  is_sensitive?: boolean
  image?: string
  icon?: string
  children?: ContentCategory[]
}
