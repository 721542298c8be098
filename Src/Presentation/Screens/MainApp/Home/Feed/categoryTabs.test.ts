import { changeLanguage, translator } from '@/Presentation/Translations/translator'
import { parseCategories } from '@/Services/Categories/ContentCategory'
import { tabLabel, toCategoryTabs } from './categoryTabs'

const category = (id: unknown, name: string, extra: object = {}) => ({ id, name, ...extra })

it('makes one chip per top-level category, which includes its subcategories', () => {
  const children = [
    category(12, 'Football', { parentId: 5, children: [category('14', 'Futsal')] }),
    category('13', 'Chess', { is_sensitive: true }),
    category('x', 'Odd'),
  ]
  const raw = [
    null,
    category(5, ' Sports ', { slug: 'sports', children }),
    category(7, 'Adult', { is_sensitive: true }),
    category(12, 'Football', { parentId: 5 }),
    category(8, 'Everything', { slug: 'All' }),
    category(9, 'SPORTS'),
    category(10, ' '),
  ]
  expect(toCategoryTabs(parseCategories(raw))).toEqual([
    { key: 'all' },
    { key: 'nearby' },
    { key: 'sports', label: 'Sports', matchIds: [5, 12, 14, 13] },
  ])
})

it.each([[undefined], [{}], [[]], [[category(7, 'Adult', { is_sensitive: true })]]])(
  'finds no chip in %j',
  (raw) => expect(toCategoryTabs(parseCategories(raw))).toBeNull(),
)

it.each([
  ['en', ['Feed', 'Nearby', 'Food & tea', 'Kabaddi club']],
  ['bn', ['ফিড', 'আশেপাশে', 'খাবার', 'Kabaddi club']],
] as const)('names the chips in the language "%s" as far as it can', (language, labels) => {
  changeLanguage(language)
  const raw = [category(31, 'Food & tea', { slug: 'food' }), category(41, 'Kabaddi club')]
  const tabs = toCategoryTabs(parseCategories(raw))
  const t = translator.getT()
  expect(tabs?.map((tab) => tabLabel(tab, language, t))).toEqual(labels)
})
