import type { AppNavigation } from '@/Core/Navigation/routes'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedUserDetails } from '@/Services/Posts/reading/records'

/** Opens the profile of a post's author. It shows the data from the post until it has loaded. */
export function openAuthor(navigation: AppNavigation, author: FeedUserDetails): void {
  const { name, image, is_verified: isVerified, userId } = author
  const preview = { name, image, isVerified }
  const pageId = pageIdOf(author)
  if (pageId) navigation.navigate('PublicProfileScreen', { pageId, known: preview })
  else if (userId) navigation.navigate('PublicProfileScreen', { userId, known: preview })
}
