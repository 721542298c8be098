import { isFoodOffer } from '@/Presentation/Post/Requests/requestRules'
import { formatTimeAgo } from '@/Presentation/Translations/ages'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import type { Language } from '@/Presentation/Translations/translator'
import type { FeedItem } from '@/Services/Posts/reading/records'

type Translate = TranslateFunction<'homeScreen'>

/** "3 hours ago"; "Just now" during the first hour. */
export function formatRequestRelativeTime(
  time: string | undefined,
  t: Translate,
  language: Language,
  now?: number,
) {
  const justNow = () => t('createPost.specialPost.justNow')
  const timeAgo = formatTimeAgo(
    time,
    {
      justNow,
      minutes: justNow,
      hours: (count) => t('createPost.specialPost.hoursAgo', { count }),
      days: (count) => t('createPost.specialPost.daysAgo', { count }),
    },
    language,
    now,
  )
  return timeAgo || t('createPost.specialPost.notAvailable')
}

type OfferPost = Pick<FeedItem, 'product_request' | 'postCategory'>

export const offerKind = (post: OfferPost, t: Translate): string =>
  t(isFoodOffer(post) ? 'createPost.categoryTabs.food' : 'createPost.specialPost.product')

/** The title that the author gave the offer, or a general one. */
export function offerTitle(post: OfferPost, t: Translate): string {
  const isFood = isFoodOffer(post)
  return (
    post.product_request?.title ||
    t(isFood ? 'createPost.forms.food.title' : 'createPost.forms.essentials.title')
  )
}
