import { type ContentCategory, isSensitive } from '@/Services/Categories/ContentCategory'
import type { PrivacySettings } from '@/Services/Users/privacy'

type Values = Omit<PrivacySettings, 'feed_filter_categories'>

/** The unsaved changes of the form. All other values follow the server. */
export interface PrivacyEdits extends Partial<Values> {
  /** Whether the feed hides a category. Keys: category ids. */
  filters?: Readonly<Record<string, boolean>>
}

export function applyEdits(settings: PrivacySettings, edits: PrivacyEdits): PrivacySettings {
  const { filters = {}, ...values } = edits
  const remaining = settings.feed_filter_categories.filter((id) => filters[id] !== false)
  const added = Object.keys(filters).filter((id) => filters[id] && !remaining.includes(id))
  return { ...settings, ...values, feed_filter_categories: [...remaining, ...added] }
}

/** The settings that differ from the saved ones. */
export function findChanges(settings: PrivacySettings, edits: PrivacyEdits) {
  const edited = applyEdits(settings, edits)
  const names = Object.keys(edited) as (keyof PrivacySettings)[]
  const changedNames = names.filter((name) => String(edited[name]) !== String(settings[name]))
  return Object.fromEntries(
    changedNames.map((name) => [name, edited[name]]),
  ) as Partial<PrivacySettings>
}

/** The categories of the first two levels, without sensitive ones. */
export const offeredCategories = (tree: readonly ContentCategory[]): ContentCategory[] =>
  tree
    .flatMap((category) => [category, ...(category.children ?? [])])
    .filter((category) => !isSensitive(category))
