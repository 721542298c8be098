/**
 * Defines the category trees for the feed and for offers, and the ways to look a category up. Each
 * tree has two levels, built once when the module loads, with the ids of subcategories derived
 * from their parent's. Lookups flatten a tree into a list with every parent ahead of its children
 * and take the first match, so the order of the definitions decides between several matches.
 */
export type Category = {
  id: number
  parentId?: number
  name: string
  slug: string
  is_sensitive: boolean
  image: string
  children: Category[]
}

/**
 * The plus sign survives the first replacement so that it can be spelled out: `18+` becomes
 * `18-plus`. `Rice and curry` becomes `rice-and-curry`.
 */
const slugOf = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^a-z0-9+]+/g, '-')
    .replace(/\+/g, '-plus')
    .replace(/^-|-$/g, '')

/** A category with its subcategories, which get its image. `sticker`: number of the image file. */
const createCategory = (
  id: number,
  name: string,
  sticker: number,
  children: string[],
): Category => {
  const image = `/landing/icons/image%20${sticker}.png`
  const is_sensitive = name === '18+'
  // Uses the image and the sensitivity of the enclosing call, so `Dark stories` is as sensitive as
  // `18+`. Top categories have no `parentId` key.
  const createNode = (nodeName: string, nodeId: number, parentId?: number): Category => ({
    id: nodeId,
    ...(parentId && { parentId }),
    name: nodeName,
    slug: slugOf(nodeName),
    is_sensitive,
    image,
    children: [],
  })
  // The children of 31 get 310, 311 and so on. This leaves room for ten: an eleventh would get
  // 320, the first child id of a category 32.
  return {
    ...createNode(name, id),
    children: children.map((child, index) => createNode(child, id * 10 + index, id)),
  }
}

/** The categories by which the feed can be filtered. */
export const categories: Category[] = [
  createCategory(31, 'Food', 61, ['Home cooking', 'Street food', 'Sweets', 'Restaurants']),
  createCategory(33, 'Blood', 62, ['Donors', 'Thalassemia']),
  createCategory(37, 'Art', 63, ['Rickshaw art', 'Photography', 'Music', 'Poetry']),
  createCategory(41, 'Cricket', 64, ['National team', 'Gully cricket']),
  createCategory(45, 'Travel', 65, ['Hills', 'Rivers', 'Sea']),
  createCategory(49, 'Study', 66, ['Admission', 'Books', 'Language']),
  createCategory(53, '18+', 67, ['Dark stories']),
]

/** Categories for offers of food; `productCategories` are for offers of other things. */
export const foodCategories: Category[] = [
  createCategory(61, 'Cooked food', 61, ['Rice and curry', 'Iftar', 'Khichuri']),
  createCategory(62, 'Dry food', 61, ['Rice', 'Lentils', 'Flour']),
  createCategory(63, 'Fruit and vegetables', 61, []),
  createCategory(64, 'Baby food', 61, []),
]
export const productCategories: Category[] = [
  createCategory(71, 'Books', 66, ['School books', 'Stories']),
  createCategory(72, 'Clothes', 68, ['Winter clothes', 'Children’s clothes']),
  createCategory(73, 'Medicine', 62, []),
  createCategory(74, 'Furniture', 68, []),
  createCategory(75, 'Electronics', 68, []),
]

const flatten = (tree: Category[]): Category[] =>
  tree.flatMap((category) => [category, ...flatten(category.children)])

/**
 * Accepts an id, a slug or a name in any case: `370`, `rickshaw-art` and `Rickshaw Art` find the
 * same category.
 */
const matchesCategory = (category: Category, idOrName: string) =>
  [String(category.id), category.slug, category.name.toLowerCase()].includes(idOrName.toLowerCase())

export const findCategory = (
  tree: Category[],
  idOrName: string | undefined,
): Category | undefined =>
  idOrName ? flatten(tree).find((category) => matchesCategory(category, idOrName)) : undefined

/** The first category whose name occurs in the text. */
export const findCategoryInText = (text: string): Category | undefined => {
  // Parents come first, so a text with `street food` gives `Food` and not its subcategory.
  const lower = text.toLowerCase()
  return flatten(categories).find((category) => lower.includes(category.name.toLowerCase()))
}

/** The `id`s of these categories and of all their subcategories. */
export const includeSubcategories = (ids: string[]): Set<number> =>
  new Set(
    ids.flatMap((id) => {
      // `33` gives 33, 330 and 331. Unknown ids add nothing, and the set removes duplicates, as
      // when a parent and its child are both sent.
      const category = findCategory(categories, id)
      return category ? flatten([category]).map((child) => child.id) : []
    }),
  )
