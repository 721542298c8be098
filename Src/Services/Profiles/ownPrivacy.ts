import { privacyFields } from '@/Core/person'
import { clearCachedFeed } from '@/Core/Storage/caches/feed'
import { markFeedRefreshNeeded, markFeelsRefreshNeeded } from '@/Core/Storage/caches/refreshMarks'
import type { PrivacySettings } from '@/Services/Users/privacy'
import { cachedOwnProfile, saveCurrentUser } from './ownProfile'

/** Applies saved privacy settings to the stored profile, and makes the feed and Dodar reload. */
export async function applySavedPrivacy(saved: PrivacySettings): Promise<void> {
  clearCachedFeed()
  markFeedRefreshNeeded()
  markFeelsRefreshNeeded()
  const privacy = privacyFields(saved.is_private_profile)
  await saveCurrentUser({ ...cachedOwnProfile({}), ...saved, ...privacy })
}
