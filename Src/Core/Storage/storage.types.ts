import type { CurrentUserProfile } from '@/Core/types'

/** The session as stored under "user". The stored record may have more fields than these. */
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
