import { categoryTabsOf } from './categoryTabs'

const category = (id: unknown, name: string, more: object = {}) => ({ id, name, ...more })

it('makes a chip of each category at the top, with all below it', () => {
  const children = [
    category(12, 'Football', { parentId: 5, children: [category('14', 'Futsal')] }),
    category('13', 'Chess', { is_sensitive: true }),
    category('x', 'Odd'),
  ]
  const tabs = categoryTabsOf([
    category(5, ' Sports ', { slug: 'sports', children }),
    category(7, 'Adult', { is_sensitive: true }),
    category(12, 'Football', { parentId: 5 }),
    category(8, 'Everything', { slug: 'All' }),
    category(9, 'SPORTS'),
    category(10, ' '),
  ])
  expect(tabs).toEqual([
    { key: 'all' },
    { key: 'nearby' },
    { key: 'sports', label: 'Sports', matchIds: [5, 12, 14, 13] },
  ])
})

it.each([[undefined], [{}], [[]], [[category(7, 'Adult', { is_sensitive: true })]]])(
  'finds no chip in %j',
  (categories) => expect(categoryTabsOf(categories)).toBeNull(),
)
