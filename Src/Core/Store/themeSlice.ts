import { createSlice, type PayloadAction } from '@reduxjs/toolkit'

interface ThemeModeState {
  themeMode: 'light' | 'dark'
}

/** The theme mode that older versions stored. Unused: the app's theme is in `settingsSlice`. */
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
