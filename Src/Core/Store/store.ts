import { configureStore } from '@reduxjs/toolkit'
import { useDispatch, useSelector } from 'react-redux'
import { authReducer } from './authSlice'
import { settingsReducer } from './settingsSlice'
import { themeReducer } from './themeSlice'
import { userReducer } from './userSlice'

export const Store = configureStore({
  reducer: {
    theme: themeReducer,
    dTheme: settingsReducer,
    user: userReducer,
    auth: authReducer,
  },
  // Redux Toolkit's checks walk the whole state on each action, which is slow in development.
  middleware: (standard) => standard({ serializableCheck: false, immutableCheck: false }),
})

export type RootState = ReturnType<typeof Store.getState>
export type AppDispatch = typeof Store.dispatch
/** A thunk, to be dispatched to the store. */
export type Operation<T> = (dispatch: AppDispatch, getState: () => RootState) => T

export const useAppDispatch = useDispatch.withTypes<AppDispatch>()
export const useTypedSelector = useSelector.withTypes<RootState>()
