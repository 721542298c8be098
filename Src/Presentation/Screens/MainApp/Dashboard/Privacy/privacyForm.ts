import { type ContentCategory, isSensitive } from '@/Services/Categories/ContentCategory'
import type { PrivacySettings } from '@/Services/Users/privacy'

type Values = Omit<PrivacySettings, 'feed_filter_categories'>

/** The unsaved changes of the form. All other values follow the server. */
export interface PrivacyEdits extends Partial<Values> {
  /** Whether the feed hides a category. Keys: category ids. */
  filters?: Readonly<Record<string, boolean>>
}

export function withEdits(settings: PrivacySettings, edits: PrivacyEdits): PrivacySettings {
  const { filters = {}, ...values } = edits
  const stay = settings.feed_filter_categories.filter((id) => filters[id] !== false)
  const added = Object.keys(filters).filter((id) => filters[id] && !stay.includes(id))
  return { ...settings, ...values, feed_filter_categories: [...stay, ...added] }
}

/** The settings that differ from the saved ones. */
export function changesIn(settings: PrivacySettings, edits: PrivacyEdits) {
  const wanted = withEdits(settings, edits)
  const names = Object.keys(wanted) as (keyof PrivacySettings)[]
  const changed = names.filter((name) => String(wanted[name]) !== String(settings[name]))
  return Object.fromEntries(changed.map((name) => [name, wanted[name]])) as Partial<PrivacySettings>
}

/** The categories of the first two levels, without sensitive ones. */
export const offeredCategories = (tree: readonly ContentCategory[]): ContentCategory[] =>
  tree
    .flatMap((category) => [category, ...(category.children ?? [])])
    .filter((category) => !isSensitive(category))
