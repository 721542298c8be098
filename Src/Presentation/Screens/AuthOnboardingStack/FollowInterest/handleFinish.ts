import { persistAuthSession } from '@/Core/Storage/storage'
import { updateAuth } from '@/Core/Store/authSlice'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { enterAsNewcomer } from '../components/enterAsNewcomer'

/** Completes the registration and opens the main app with a list of suggested people. */
export async function handleFinish(interests: string[]): Promise<void> {
  const { user } = Store.getState().user
  const userState = {
    isLogin: true,
    isProfileComplete: true,
    pendingOnboardingStep: null,
    ...(user && { user: { ...user, isProfileComplete: true } }),
  }
  Store.dispatch(updateAuth({ interests }))
  await persistAuthSession(userState)
  Store.dispatch(updateUser(userState))
  enterAsNewcomer()
}
