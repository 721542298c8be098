import { createSlice, type PayloadAction } from '@reduxjs/toolkit'

interface ThemeModeState {
  themeMode: 'light' | 'dark'
}

/** The theme mode that former versions stored. The look of the app follows `settingsSlice` alone. */
const themeSlice = createSlice({
  name: 'theme',
  initialState: { themeMode: 'light' } as ThemeModeState,
  reducers: {
    updateTheme(state, { payload }: PayloadAction<{ themeMode?: unknown } | null>) {
      const mode = payload?.themeMode
      if (mode === 'light' || mode === 'dark') state.themeMode = mode
    },
  },
})

export const { updateTheme } = themeSlice.actions
export const themeReducer = themeSlice.reducer
