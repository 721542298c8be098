import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { Appearance } from './userSlice'

interface SettingsState {
  theme: Appearance
}

const settingsSlice = createSlice({
  name: 'settings',
  initialState: { theme: 'system' } as SettingsState,
  reducers: {
    changeTheme(state, { payload }: PayloadAction<Appearance>) {
      state.theme = payload
    },
  },
})

export const { changeTheme } = settingsSlice.actions
export const settingsReducer = settingsSlice.reducer
