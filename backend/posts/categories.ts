export type Category = {
  id: number
  parentId?: number
  name: string
  slug: string
  is_sensitive: boolean
  image: string
  children: Category[]
}

const slugOf = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^a-z0-9+]+/g, '-')
    .replace(/\+/g, '-plus')
    .replace(/^-|-$/g, '')

/** A category with its subcategories, which get its image. `sticker`: number of the image file. */
const family = (id: number, name: string, sticker: number, children: string[]): Category => {
  const image = `/landing/icons/image%20${sticker}.png`
  const is_sensitive = name === '18+'
  const member = (ownName: string, ownId: number, parentId?: number): Category => ({
    id: ownId,
    ...(parentId && { parentId }),
    name: ownName,
    slug: slugOf(ownName),
    is_sensitive,
    image,
    children: [],
  })
  return {
    ...member(name, id),
    children: children.map((child, index) => member(child, id * 10 + index, id)),
  }
}

/** The categories by which the feed can be filtered. */
export const categories: Category[] = [
  family(31, 'Food', 61, ['Home cooking', 'Street food', 'Sweets', 'Restaurants']),
  family(33, 'Blood', 62, ['Donors', 'Thalassemia']),
  family(37, 'Art', 63, ['Rickshaw art', 'Photography', 'Music', 'Poetry']),
  family(41, 'Cricket', 64, ['National team', 'Gully cricket']),
  family(45, 'Travel', 65, ['Hills', 'Rivers', 'Sea']),
  family(49, 'Study', 66, ['Admission', 'Books', 'Language']),
  family(53, '18+', 67, ['Dark stories']),
]

/** Categories for offers of food; `productCategories` are for offers of other things. */
export const foodCategories: Category[] = [
  family(61, 'Cooked food', 61, ['Rice and curry', 'Iftar', 'Khichuri']),
  family(62, 'Dry food', 61, ['Rice', 'Lentils', 'Flour']),
  family(63, 'Fruit and vegetables', 61, []),
  family(64, 'Baby food', 61, []),
]
export const productCategories: Category[] = [
  family(71, 'Books', 66, ['School books', 'Stories']),
  family(72, 'Clothes', 68, ['Winter clothes', 'Children’s clothes']),
  family(73, 'Medicine', 62, []),
  family(74, 'Furniture', 68, []),
  family(75, 'Electronics', 68, []),
]

const withChildren = (tree: Category[]): Category[] =>
  tree.flatMap((category) => [category, ...withChildren(category.children)])

const isNamed = (category: Category, wanted: string) =>
  [String(category.id), category.slug, category.name.toLowerCase()].includes(wanted.toLowerCase())

export const findCategory = (tree: Category[], wanted: string | undefined): Category | undefined =>
  wanted ? withChildren(tree).find((category) => isNamed(category, wanted)) : undefined

/** The first category whose name occurs in the text. */
export const categoryIn = (text: string): Category | undefined => {
  const lower = text.toLowerCase()
  return withChildren(categories).find((category) => lower.includes(category.name.toLowerCase()))
}

/** The `id`s of these categories and of all their subcategories. */
export const familyIds = (ids: string[]): Set<number> =>
  new Set(
    ids.flatMap((id) => {
      const category = findCategory(categories, id)
      return category ? withChildren([category]).map((member) => member.id) : []
    }),
  )
