import type { Id } from '@/Core/types'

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
