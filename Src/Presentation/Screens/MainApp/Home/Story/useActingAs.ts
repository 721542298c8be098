import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useTypedSelector } from '@/Core/Store/store'
import type { ActingAs } from '@/Services/Stories/story'

/** By which ids the viewer's own stories are known. */
export function useActingAs(): ActingAs {
  const { activeProfile } = useActiveProfile()
  const person = useTypedSelector(({ user }) => user.user)
  return activeProfile.type === 'page'
    ? { isPage: true, ids: [activeProfile.page.page_id, activeProfile.page.id] }
    : { isPage: false, ids: [person?.user_id, person?.id] }
}
