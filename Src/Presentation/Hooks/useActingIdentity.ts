import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { resolveImageUrl } from '@/Core/Network/addresses'
import { personId } from '@/Core/person'
import { useTypedSelector } from '@/Core/Store/store'
import type { CurrentUserProfile } from '@/Core/types'
import type { FeedUserDetails } from '@/Services/Posts/records'

const pictureOf = (person?: CurrentUserProfile | null): string =>
  resolveImageUrl(
    person?.image ??
      person?.profile_image ??
      person?.photo_url ??
      person?.avatar_url ??
      person?.avatar,
  )

const nameOf = (person?: CurrentUserProfile | null): string => {
  const whole = [person?.first_name, person?.last_name].filter(Boolean).join(' ')
  const names = [person?.name, person?.username, whole]
  // Accounts that were never named are called so.
  return names.find((name) => name?.trim() && name.toLowerCase() !== 'user') ?? ''
}

/** Whom the person acts as, as an author. */
export function useActingIdentity(): FeedUserDetails {
  const { activeProfile, pageId } = useActiveProfile()
  const person = useTypedSelector((state) => state.user.user)
  if (activeProfile.type === 'page') {
    const { name, image, is_verified } = activeProfile.page
    return { name: name ?? '', image: resolveImageUrl(image), is_verified, pageId, is_page: true }
  }
  return {
    name: nameOf(person),
    image: pictureOf(person),
    userId: personId(person) ?? undefined,
    is_verified: person?.is_verified ?? person?.isVerified,
    is_private_profile: person?.is_private_profile ?? person?.is_private,
  }
}
