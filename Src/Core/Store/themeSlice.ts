import { createSlice, type PayloadAction } from '@reduxjs/toolkit'

export interface ThemeModeState {
  themeMode: 'light' | 'dark'
}

/** The older theme mode, which the buttons, the basic modal and the theme switch still read. */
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
