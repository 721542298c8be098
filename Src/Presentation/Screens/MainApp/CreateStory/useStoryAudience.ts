import { useEffect, useState } from 'react'
import { readIsPrivate } from '@/Core/person'
import { useTypedSelector } from '@/Core/Store/store'
import type { Visibility } from '@/Services/Posts/sending/newPost'
import type { CreateStoryInput } from '@/Services/Stories/publishStory'
import { fetchMe } from '@/Services/Users/currentUser'

type Audience = CreateStoryInput['visibility']

/** The audience of a new story: only friends, unless the profile is known to be public. */
export function useStoryAudience(
  preferred: Visibility | undefined,
  onChoose: (audience: Audience) => void,
) {
  const storedPrivacy = useTypedSelector(({ user }) => readIsPrivate(user.user))
  const [fetchedPrivacy, setFetchedPrivacy] = useState<boolean>()
  useEffect(() => {
    let isMounted = true
    fetchMe().then(
      ({ person }) => isMounted && person && setFetchedPrivacy(readIsPrivate(person) ?? false),
      (error) => console.warn('The privacy of the profile is not known', error),
    )
    return () => {
      isMounted = false
    }
  }, [])
  const isPublic = (fetchedPrivacy ?? storedPrivacy) === false
  const choices: readonly Audience[] = isPublic ? ['PUBLIC', 'FRIENDS'] : ['FRIENDS']
  const chosen: Audience = isPublic && (preferred ?? 'PUBLIC') === 'PUBLIC' ? 'PUBLIC' : 'FRIENDS'
  return { choices, chosen, onChoose }
}
