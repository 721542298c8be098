import { createSlice, type PayloadAction } from '@reduxjs/toolkit'

/** The sign-up form, shared by its screens. Held in memory only. */
export interface SignUpFormState {
  phone: string
  email: string
  password: string
  firstName: string
  lastName: string
  fullName: string
  dateOfBirth: string
  gender: string
  bloodGroup: string
  location: string
  latitude?: number
  longitude?: number
  country: string
  interests: unknown[]
}

const initialState: SignUpFormState = {
  phone: '',
  email: '',
  password: '',
  firstName: '',
  lastName: '',
  fullName: '',
  dateOfBirth: '',
  gender: '',
  bloodGroup: '',
  location: '',
  country: 'BD',
  interests: [],
}

const FIELDS = [...Object.keys(initialState), 'latitude', 'longitude'] as (keyof SignUpFormState)[]

const authSlice = createSlice({
  name: 'auth',
  initialState,
  reducers: {
    updateAuth(state, { payload }: PayloadAction<Partial<SignUpFormState>>) {
      for (const field of FIELDS) {
        if (payload[field] !== undefined) Object.assign(state, { [field]: payload[field] })
      }
    },
    resetAuth: () => initialState,
  },
})

export const { updateAuth, resetAuth } = authSlice.actions
export const authReducer = authSlice.reducer
