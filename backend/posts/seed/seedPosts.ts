/*
 * Creates the posts with which a new server state starts. Fixed samples are topped up with
 * everyday posts, cut to the wanted number and numbered by age; then each sample becomes a post
 * with its category, media and reactions. Samples refer to each other by key, so all ids are
 * assigned before the first post is created. The random generator and the media counter are shared
 * by all posts, which makes the order of creation part of the result.
 */
import { videos } from '../../dodar/seedVideos'
import { clip, photo, streamedClip } from '../../media/catalogue'
import { pagesOf } from '../../state/pages'
import { peopleOf } from '../../state/people'
import { type ServerState, seededRandom } from '../../state/serverState'
import { categories, findCategory } from '../categories'
import { newPost, type Post, type PostMedia } from '../post'
import { personActor, type ReactionKind, Reactions } from '../reactions'
import { contestEntries } from './contestEntries'
import { createEverydayPosts } from './everyday'
import { layoutPosts } from './layouts'
import type { SamplePost } from './samplePost'
import { sponsoredPosts } from './sponsored'
import { writtenPosts } from './written'

/** Reactions are drawn from this list, so those that are in it more often are more frequent. */
const reactionPool: ReactionKind[] = [
  'LOVE',
  'LOVE',
  'LOVE',
  'LIKE',
  'LIKE',
  'CARE',
  'HAHA',
  'WOW',
  'SAD',
]

/** People who give hardly any sample reactions, so that tests and demos can react as them. */
const testUsers = [101, 102]
/**
 * Keys of posts that get a reaction from person 101, although `testUsers` keeps her out of the
 * random ones.
 */
const nabilaLoves = ['po-cat', 'po-letter', 'po-rickshaw', 'po-colours']

/**
 * Answered by `categoryOf` without a lookup in `categories`. `requestCategories` in `write.ts`
 * holds the same record, and the two have to stay equal.
 */
const essentials = { id: 70, slug: 'essentials', name: 'Essentials' }

/**
 * The slug "essentials" wins over the type, and a blood request is in "blood" whatever its slug
 * says. Only three fields are copied, so nothing else of the category gets into the post.
 */
function categoryOf({ categorySlug, type }: SamplePost): Post['category'] {
  if (categorySlug === 'essentials') return essentials
  const category = findCategory(categories, type === 'BLOOD_REQUEST' ? 'blood' : categorySlug)
  return category && { id: category.id, slug: category.slug, name: category.name }
}

/**
 * The format of deadlines in blood and product requests: local time in Bangladesh, without a zone.
 */
const toDhakaTime = (time: string) =>
  `${new Date(Date.parse(time) + 6 * 60 * 60 * 1000).toISOString().slice(0, 16)}:00`

export function seedPosts(state: ServerState): Post[] {
  const random = seededRandom(3)
  const sampleUsers = peopleOf(state)
    .where(({ id, isProfileComplete }) => isProfileComplete && !testUsers.includes(id))
    .map(({ id }) => id)
  const fixedPosts = [...writtenPosts, ...layoutPosts, ...contestEntries, ...sponsoredPosts]
  // Sorted newest first so that the cut drops the oldest, then reversed so that ids rise with time
  // and the newest post has the highest one. If the fixed posts already exceed `options.posts`, no
  // everyday posts are added and some fixed ones are dropped.
  const samples = [...fixedPosts, ...createEverydayPosts(state.options.posts - fixedPosts.length)]
    .sort((a, b) => a.minutesAgo - b.minutesAgo)
    .slice(0, state.options.posts)
    .reverse()
  // Posts count from 1001 and videos from 501, which leaves room for 500 videos before the ranges
  // meet. Keys have to be unique across both lists: a repeated key would give two posts the same
  // id.
  const idsByKey = new Map([
    ...samples.map(({ key }, index) => [key, 1001 + index] as const),
    ...videos.map(({ key }, index) => [key, 501 + index] as const),
  ])

  // `otherLikes` become plain counts without people: 40 are split into 24 LOVE, 12 LIKE and 4
  // HAHA. `likes` become reactions of actual sample people.
  const createReactions = ({ key, likes = 0, otherLikes = 0, by }: SamplePost): Reactions => {
    const reactions = new Reactions(
      otherLikes > 0
        ? {
            LOVE: Math.ceil(otherLikes * 0.6),
            LIKE: Math.floor(otherLikes * 0.3),
            HAHA: Math.floor(otherLikes * 0.1),
          }
        : {},
    )
    const firstIndex = Math.floor(random() * sampleUsers.length)
    for (let index = 0; index < Math.min(likes, sampleUsers.length); index += 1) {
      // Steps of 7 wrap around the list: with 50 people and a start at 48, the positions are 48,
      // 5, 12. They don't repeat within one post unless the number of people is a multiple of 7.
      const person = sampleUsers[(firstIndex + index * 7) % sampleUsers.length] as number
      // Drawn even if the person turns out to be the author and is skipped, so the number of draws
      // does not depend on who wrote the post.
      const kind = reactionPool[Math.floor(random() * reactionPool.length)]
      if (person !== by) reactions.set(personActor(person), kind)
    }
    if (nabilaLoves.includes(key)) reactions.set(personActor(101), 'LOVE')
    return reactions
  }

  // Counts on through all posts, so that media ids are unique among the sample posts.
  let lastMediaId = 0
  const createMedia = ({ photos = [], clip: clipName, likes = 0 }: SamplePost): PostMedia[] => {
    const newMediaFields = () => {
      lastMediaId += 1
      return { id: lastMediaId, caption: '', reactions: new Reactions() }
    }
    const photoMedia = photos.map((name) => ({
      ...photo(name),
      ...newMediaFields(),
      kind: 'PHOTO' as const,
    }))
    // A clip takes the place of photos. Without one, the first photo gets a reaction of its own if
    // the post has more than 30 likes.
    if (!clipName) {
      for (const { reactions } of photoMedia.slice(0, likes > 30 ? 1 : 0))
        reactions.set(personActor(sampleUsers[1] as number), 'LOVE')
      return photoMedia
    }
    const { url, thumbnailUrl, width, height } =
      clipName === 'hill-clouds' ? streamedClip : clip(clipName)
    return [{ ...newMediaFields(), url, thumbnailUrl, width, height, kind: 'VIDEO' }]
  }

  /** `by` is the `id` of a person, or "page:" and the `id` of a page. */
  const createPost = (sample: SamplePost): Post => {
    const {
      key,
      by,
      minutesAgo: ago,
      text = '',
      background,
      sharedKey,
      likes,
      otherLikes: _otherLikes,
      ...rest
    } = sample
    // The underscored names are taken out only to keep them from `fields`, which is spread into
    // the post as it is.
    const {
      photos: _photos,
      clip: _clip,
      categorySlug: _categorySlug,
      endsInDays: endsIn,
      ...fields
    } = rest
    const { blood_request: blood, product_request: offer } = fields
    // A negative age lies in the future. 20:30:45 UTC becomes 02:30:00 of the next day. Without
    // `endsInDays`, or with 0, the request keeps the date it was written with.
    const deadline = endsIn && toDhakaTime(state.ago({ days: -endsIn }))
    // "page:302" is looked up as "302". The post then has the page's owner as its author, besides
    // the page itself.
    const page = typeof by === 'string' ? pagesOf(state).pages.get(by.slice(5)) : undefined
    const id = idsByKey.get(key) as number
    // The later spreads override `fields`: the deadline replaces the one in the request, and a
    // background forces its layout and turns the content into JSON. If the shared post was cut off
    // by `options.posts`, `sharedPostId` stays undefined.
    return newPost({
      ...fields,
      ...(blood && deadline && { blood_request: { ...blood, needed_date: deadline } }),
      ...(offer && deadline && { product_request: { ...offer, available_until: deadline } }),
      id,
      post_id: key,
      created_at: state.ago({ minutes: ago }),
      author: page?.owner ?? (by as number),
      page: page?.id,
      content: background
        ? JSON.stringify({ text, backgroundColor: background, textColor: '#ffffff' })
        : text,
      ...(background && { layout: 'background' as const }),
      category: categoryOf(sample),
      media: createMedia(sample),
      reactions: createReactions({ ...sample, likes }),
      sharedPostId: sharedKey ? idsByKey.get(sharedKey) : undefined,
    })
  }
  // Created before the videos, so the videos take only later draws and media ids, and adding one
  // leaves the reactions of these posts as they are.
  const posts = samples.map(createPost)
  // Dodar's videos do not count as `options.posts`. They are old, so that they don't fill the feed.
  return [...videos.map(createPost).reverse(), ...posts]
}
