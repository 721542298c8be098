import type { Id } from '@/Core/types'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { translateServerName } from '@/Presentation/Translations/serverNames'
import type { Language } from '@/Presentation/Translations/translator'
import type { ContentCategory } from '@/Services/Categories/ContentCategory'

/** Keys of the tabs whose names the app translates itself. */
const TRANSLATED_KEYS = ['all', 'nearby', 'food', 'blood', 'art'] as const
type TranslatedKey = (typeof TRANSLATED_KEYS)[number]

/** One tab above the feed. Without a `label`, the app has a translation for the `key`. */
export type CategoryTab = (
  | { key: string; label: string }
  | { key: TranslatedKey; label?: undefined }
) & {
  /** The categories whose posts it shows; absent for "all" and "nearby". */
  matchIds?: readonly Id[]
}

/** The text of a tab. In Bengali, the app's translation wins: the server has English names only. */
export function tabLabel(
  tab: CategoryTab,
  language: Language,
  t: TranslateFunction<'homeScreen'>,
): string {
  const translatedKey = TRANSLATED_KEYS.find((key) => key === tab.key)
  if (translatedKey && (!tab.label || language === 'bn')) return t(`feed.${translatedKey}`)
  return translateServerName(tab.label ?? tab.key, language)
}

const FIXED_TABS: CategoryTab[] = [{ key: 'all' }, { key: 'nearby' }]

/** The chips until the server's categories have loaded. */
export const DEFAULT_CATEGORY_TABS: CategoryTab[] = [
  ...FIXED_TABS,
  { key: 'food', matchIds: [31] },
  { key: 'blood', matchIds: [] },
  { key: 'art', matchIds: [37] },
]

const flattenCategory = (category: ContentCategory): ContentCategory[] => [
  category,
  ...(category.children ?? []).flatMap(flattenCategory),
]

function toTab(category: ContentCategory): CategoryTab {
  const { slug, name } = category
  const ids = flattenCategory(category).map(({ id }) => Number(id))
  return {
    key: (slug?.trim() || name).toLowerCase(),
    label: name,
    matchIds: [...new Set(ids)].filter((id) => Number.isFinite(id) && id > 0),
  }
}

/** The fixed tabs and the server's categories; `null` if no category can be shown. */
export function toCategoryTabs(categories: ContentCategory[]): CategoryTab[] | null {
  const tabs = categories
    .filter(({ parentId, is_sensitive }) => !parentId && !is_sensitive)
    .map(toTab)
  if (!tabs.length) return null
  const byKey = new Map<string, CategoryTab>()
  for (const tab of [...FIXED_TABS, ...tabs]) if (!byKey.has(tab.key)) byKey.set(tab.key, tab)
  return [...byKey.values()]
}
