import type { AppNavigation } from '@/Core/Navigation/routes'
import { pageOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedUserDetails } from '@/Services/Posts/reading/records'

/** Opens the profile of a post's author. It shows the data from the post until it has loaded. */
export function openAuthor(navigation: AppNavigation, author: FeedUserDetails): void {
  const { name, image, is_verified: isVerified, userId } = author
  const known = { name, image, isVerified }
  const pageId = pageOf(author)
  if (pageId) navigation.navigate('PublicProfileScreen', { pageId, known })
  else if (userId) navigation.navigate('PublicProfileScreen', { userId, known })
}
