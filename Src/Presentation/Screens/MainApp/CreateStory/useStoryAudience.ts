import { useEffect, useState } from 'react'
import { privacyOf } from '@/Core/person'
import { useTypedSelector } from '@/Core/Store/store'
import type { Visibility } from '@/Services/Posts/sending/newPost'
import type { CreateStoryInput } from '@/Services/Stories/publishStory'
import { fetchMe } from '@/Services/Users/currentUser'

type Audience = CreateStoryInput['visibility']

/** The audience of a new story: only friends, unless the profile is known to be public. */
export function useStoryAudience(
  wanted: Visibility | undefined,
  onChoose: (audience: Audience) => void,
) {
  const stored = useTypedSelector(({ user }) => privacyOf(user.user))
  const [fetched, setFetched] = useState<boolean>()
  useEffect(() => {
    let isHere = true
    fetchMe().then(
      ({ person }) => isHere && person && setFetched(privacyOf(person) ?? false),
      (error) => console.warn('The privacy of the profile is not known', error),
    )
    return () => {
      isHere = false
    }
  }, [])
  const isOpen = (fetched ?? stored) === false
  const choices: readonly Audience[] = isOpen ? ['PUBLIC', 'FRIENDS'] : ['FRIENDS']
  const chosen: Audience = isOpen && (wanted ?? 'PUBLIC') === 'PUBLIC' ? 'PUBLIC' : 'FRIENDS'
  return { choices, chosen, onChoose }
}
