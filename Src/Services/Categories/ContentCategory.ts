import {
  listParser,
  type Parser,
  parseBoolean,
  parseId,
  parseText,
  recordParser,
} from '@/Core/parsers'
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

const parseRecord = recordParser<ContentCategory>(
  {
    id: parseId,
    parentId: parseId,
    name: parseText,
    slug: parseText,
    is_sensitive: parseBoolean,
    image: parseText,
    icon: parseText,
    children: listParser((child) => parseCategory(child)),
  },
  ['id'],
)

const parseCategory: Parser<ContentCategory> = (value) => {
  const category = parseRecord(value)
  const name = category?.name?.trim() || category?.slug?.trim()
  return category && name ? { ...category, name } : undefined
}

/** Whether a category is marked or named as sensitive. Those are never offered as interests. */
export const isSensitive = ({ name, is_sensitive }: ContentCategory): boolean =>
  Boolean(is_sensitive) || /18\+|sensitive/i.test(name)

/** The categories in a response, without those that lack an id or a name to show. */
export const parseCategories = (raw: unknown): ContentCategory[] =>
  listParser(parseCategory)(raw) ?? []
