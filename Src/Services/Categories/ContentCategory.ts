import { flag, id, listOf, type Reader, recordOf, text } from '@/Core/readers'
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

const fields = recordOf<ContentCategory>(
  {
    id,
    parentId: id,
    name: text,
    slug: text,
    is_sensitive: flag,
    image: text,
    icon: text,
    children: listOf((child) => category(child)),
  },
  ['id'],
)

const category: Reader<ContentCategory> = (value) => {
  const found = fields(value)
  const name = found?.name?.trim() || found?.slug?.trim()
  return found && name ? { ...found, name } : undefined
}

/** Whether a category is marked or named as sensitive. Those are never offered as interests. */
export const isSensitive = ({ name, is_sensitive }: ContentCategory): boolean =>
  Boolean(is_sensitive) || /18\+|sensitive/i.test(name)

/** The categories in a reply, without those that lack an id or a name to show. */
export const categoriesIn = (raw: unknown): ContentCategory[] => listOf(category)(raw) ?? []
