import { videos } from '../../dodar/seedVideos'
import { clip, photo, playlist } from '../../media/catalogue'
import { pagesOf } from '../../world/pages'
import { peopleOf } from '../../world/people'
import { steadyRandom, type World } from '../../world/world'
import { categories, findCategory } from '../categories'
import { newPost, type Post, type PostMedia } from '../post'
import { personActor, type ReactionKind, Reactions } from '../reactions'
import { contestEntries } from './contestEntries'
import { everyday } from './everyday'
import { layouts } from './layouts'
import type { Sketch } from './sketch'
import { sponsored } from './sponsored'
import { written } from './written'

/** Reactions are drawn from this list, so those that are in it more often are more frequent. */
const moods: ReactionKind[] = ['LOVE', 'LOVE', 'LOVE', 'LIKE', 'LIKE', 'CARE', 'HAHA', 'WOW', 'SAD']

/** People who give hardly any sample reactions, so that tests and demos can react as them. */
const testUsers = [101, 102]
const nabilaLoves = ['po-cat', 'po-letter', 'po-rickshaw', 'po-colours']

const essentials = { id: 70, slug: 'essentials', name: 'Essentials' }

function categoryOf({ about, type }: Sketch): Post['category'] {
  if (about === 'essentials') return essentials
  const category = findCategory(categories, type === 'BLOOD_REQUEST' ? 'blood' : about)
  return category && { id: category.id, slug: category.slug, name: category.name }
}

/**
 * The format of deadlines in blood and product requests: local time in Bangladesh, without a zone.
 */
const localTime = (time: string) =>
  `${new Date(Date.parse(time) + 6 * 60 * 60 * 1000).toISOString().slice(0, 16)}:00`

export function seedPosts(world: World): Post[] {
  const random = steadyRandom(3)
  const crowd = peopleOf(world)
    .where(({ id, isProfileComplete }) => isProfileComplete && !testUsers.includes(id))
    .map(({ id }) => id)
  const others = [...written, ...layouts, ...contestEntries, ...sponsored]
  const all = [...others, ...everyday(world.options.posts - others.length)]
    .sort((one, other) => one.ago - other.ago)
    .slice(0, world.options.posts)
    .reverse()
  const numbers = new Map([
    ...all.map(({ key }, index) => [key, 1001 + index] as const),
    ...videos.map(({ key }, index) => [key, 501 + index] as const),
  ])

  const reactionsFor = ({ key, likes = 0, others: elsewhere = 0, by }: Sketch): Reactions => {
    const reactions = new Reactions(
      elsewhere > 0
        ? {
            LOVE: Math.ceil(elsewhere * 0.6),
            LIKE: Math.floor(elsewhere * 0.3),
            HAHA: Math.floor(elsewhere * 0.1),
          }
        : {},
    )
    const start = Math.floor(random() * crowd.length)
    for (let index = 0; index < Math.min(likes, crowd.length); index += 1) {
      const person = crowd[(start + index * 7) % crowd.length] as number
      const mood = moods[Math.floor(random() * moods.length)]
      if (person !== by) reactions.set(personActor(person), mood)
    }
    if (nabilaLoves.includes(key)) reactions.set(personActor(101), 'LOVE')
    return reactions
  }

  let media = 0
  const mediaOf = ({ photos = [], clip: film, likes = 0 }: Sketch): PostMedia[] => {
    const entry = () => {
      media += 1
      return { id: media, caption: '', reactions: new Reactions() }
    }
    const shown = photos.map((name) => ({ ...photo(name), ...entry(), kind: 'PHOTO' as const }))
    if (!film) {
      for (const { reactions } of shown.slice(0, likes > 30 ? 1 : 0))
        reactions.set(personActor(crowd[1] as number), 'LOVE')
      return shown
    }
    const { url, still, width, height } = film === 'hill-clouds' ? playlist : clip(film)
    return [{ ...entry(), url, still, width, height, kind: 'VIDEO' }]
  }

  const postOf = (sketch: Sketch): Post => {
    const { key, by, ago, text = '', ground, sharing, likes, others: _others, ...rest } = sketch
    const { photos: _photos, clip: _clip, about: _about, endsIn, ...fields } = rest
    const { blood_request: blood, product_request: offer } = fields
    const end = endsIn && localTime(world.ago({ days: -endsIn }))
    const page = typeof by === 'string' ? pagesOf(world).pages.get(by.slice(5)) : undefined
    const id = numbers.get(key) as number
    return newPost({
      ...fields,
      ...(blood && end && { blood_request: { ...blood, needed_date: end } }),
      ...(offer && end && { product_request: { ...offer, available_until: end } }),
      id,
      post_id: key,
      created_at: world.ago({ minutes: ago }),
      author: page?.owner ?? (by as number),
      page: page?.id,
      content: ground
        ? JSON.stringify({ text, backgroundColor: ground, textColor: '#ffffff' })
        : text,
      ...(ground && { layout: 'background' as const }),
      category: categoryOf(sketch),
      media: mediaOf(sketch),
      reactions: reactionsFor({ ...sketch, likes }),
      shared: sharing ? numbers.get(sharing) : undefined,
    })
  }
  const posts = all.map(postOf)
  // Dodar's videos do not count as `options.posts`. They are old, so that they don't fill the feed.
  return [...videos.map(postOf).reverse(), ...posts]
}
