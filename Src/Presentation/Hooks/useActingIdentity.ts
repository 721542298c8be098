import { useEffect } from 'react'
import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { resolveImageUrl } from '@/Core/Network/addresses'
import { personId } from '@/Core/person'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useHasSession } from '@/Core/Session/token'
import { useTypedSelector } from '@/Core/Store/store'
import type { CurrentUserProfile } from '@/Core/types'
import type { FeedUserDetails } from '@/Services/Posts/records'
import { renewOwnRecord } from '@/Services/Users/renewOwnRecord'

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

/** Whom the person acts as, as an author. What is known of themselves is brought up to date. */
export function useActingIdentity(): FeedUserDetails {
  const { activeProfile, pageId } = useActiveProfile()
  const hasSession = useHasSession()
  const person = useTypedSelector((state) => state.user.user)
  const isPerson = activeProfile.type === 'personal'
  useEffect(() => {
    if (hasSession && isPerson) return afterFirstContent(() => void renewOwnRecord())
  }, [hasSession, isPerson])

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
