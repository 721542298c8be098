import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { AuthSession } from '@/Core/Storage/storage.types'
import type { CurrentUserProfile } from '@/Core/types'

export type Appearance = 'system' | 'light' | 'dark'
type StoryStyle = 'portrait' | 'circle'
export type ReactionMode = 'left' | 'right'

export interface UserState extends Omit<AuthSession, 'token' | 'user' | 'isProfileComplete'> {
  token: string | null
  user: CurrentUserProfile | null
  isProfileComplete?: boolean
  isLoading: boolean
  theme: Appearance
  autoplayEnabled: boolean
  storyStyle: StoryStyle
  reactionMode: ReactionMode
}

const initialState: UserState = {
  token: null,
  refreshToken: null,
  tokenType: null,
  expiresIn: null,
  refreshExpiresIn: null,
  roles: [],
  scopes: [],
  user: null,
  isFirstTime: true,
  isLoading: true,
  isLogin: false,
  theme: 'system',
  autoplayEnabled: true,
  storyStyle: 'portrait',
  reactionMode: 'left',
  pendingOnboardingStep: null,
}

const isPresent = (value: unknown) => value !== null && value !== undefined
const isText = (value: unknown) => typeof value === 'string' && value !== ''

/** Which values `updateUser` accepts for each field. Fields without a rule are ignored. */
const VALIDATORS: { [Field in keyof UserState]?: (value: unknown) => boolean } = {
  token: isPresent,
  refreshToken: isPresent,
  tokenType: isPresent,
  expiresIn: isPresent,
  refreshExpiresIn: isPresent,
  roles: Array.isArray,
  scopes: Array.isArray,
  user: isPresent,
  isLogin: isPresent,
  isFirstTime: isPresent,
  isProfileComplete: isPresent,
  autoplayEnabled: isPresent,
  theme: isText,
  storyStyle: isText,
  reactionMode: isText,
  pendingOnboardingStep: (value) => value !== undefined,
}

const userSlice = createSlice({
  name: 'user',
  initialState,
  reducers: {
    updateUser(state, { payload }: PayloadAction<Partial<UserState>>) {
      for (const field of Object.keys(VALIDATORS) as (keyof UserState)[]) {
        if (VALIDATORS[field]?.(payload[field])) Object.assign(state, { [field]: payload[field] })
      }
    },
    updateUserData(state, { payload }: PayloadAction<Partial<CurrentUserProfile>>) {
      if (state.user) Object.assign(state.user, payload)
    },
    updateToken(state, { payload }: PayloadAction<string | null>) {
      state.token = payload
    },
    updateisFirstTime(state, { payload }: PayloadAction<boolean>) {
      state.isFirstTime = payload
    },
    updateIsLoading(state, { payload }: PayloadAction<boolean>) {
      state.isLoading = payload
    },
    logout: () => ({ ...initialState, isFirstTime: false, isLoading: false }),
  },
})

export const {
  updateUser,
  updateUserData,
  updateToken,
  updateisFirstTime,
  updateIsLoading,
  logout,
} = userSlice.actions
export const userReducer = userSlice.reducer
