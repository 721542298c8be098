import { takeGuestRoute } from '@/Core/Navigation/guestRoute'
import { resetToMainApp } from '@/Core/Navigation/resetToMainApp'

/**
 * Opens the app with a list of suggested people. "Back" leads to the public screen that the person
 * had open as a guest, if any, otherwise to the main app.
 */
export const enterAsNewcomer = (): void =>
  resetToMainApp(takeGuestRoute(), {
    name: 'ConnectionsListScreen',
    params: { initialTab: 'suggestion' },
  })
