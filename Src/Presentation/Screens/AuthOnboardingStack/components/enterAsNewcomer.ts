import { takePlaceOfGuest } from '@/Core/Navigation/placeOfGuest'
import { resetToMainApp } from '@/Core/Navigation/resetToMainApp'

/** People to follow, over what brought the person here, over the main app. */
export const enterAsNewcomer = (): void =>
  resetToMainApp(takePlaceOfGuest(), {
    name: 'ConnectionsListScreen',
    params: { initialTab: 'suggestion' },
  })
