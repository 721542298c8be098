import type { CurrentUserProfile } from '@/Core/types'

/** The session as it is stored under "user". Writers may add fields; readers take what they know. */
export interface AuthSession {
  token: string
  refreshToken: string | null
  tokenType: string | null
  expiresIn: unknown
  refreshExpiresIn: unknown
  roles: unknown[]
  scopes: unknown[]
  user: CurrentUserProfile
  isLogin: boolean
  isFirstTime: boolean
  isProfileComplete: boolean
  pendingOnboardingStep: 'follow-interests' | null
}
