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
  // The checks of the toolkit walk the whole state at each action; in development that is slow.
  middleware: (standard) => standard({ serializableCheck: false, immutableCheck: false }),
})

export type RootState = ReturnType<typeof Store.getState>
export type AppDispatch = typeof Store.dispatch
/** An operation that the store runs with its own dispatch and a getter of the state. */
export type Operation<T> = (dispatch: AppDispatch, getState: () => RootState) => T

export const useAppDispatch = useDispatch.withTypes<AppDispatch>()
export const useTypedSelector = useSelector.withTypes<RootState>()
