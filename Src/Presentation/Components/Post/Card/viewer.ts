import { createSelector } from '@reduxjs/toolkit'
import { personId } from '@/Core/person'
import type { RootState } from '@/Core/Store/store'

/** What a card has to know of the signed-in person: one record for all cards. */
export const selectViewer = createSelector(
  [({ user }: RootState) => user.user, ({ user }: RootState) => user.reactionMode],
  (person, reactionMode) => ({
    userId: personId(person),
    isViewerPrivate: Boolean(person?.is_private_profile || person?.is_private),
    side: reactionMode || 'left',
  }),
)
