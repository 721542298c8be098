import { createApi, fetchBaseQuery } from '@reduxjs/toolkit/query/react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { laterMiddleware, Store, storeReducers } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { BASE_URL } from './addresses'
import { sanitizeApiErrorMessage } from './errors'

const query = fetchBaseQuery({
  baseUrl: BASE_URL,
  prepareHeaders: (headers, { getState }) => {
    const { token } = (getState() as { user: { token: string | null } }).user
    if (token) {
      headers.set('Authorization', `Bearer ${token}`)
      headers.set('Content-Type', 'application/json')
    }
  },
})

/** The request cache of the application store. Features add their requests with `injectEndpoints`. */
export const apiService = createApi({
  baseQuery: async (args, api, extra) => {
    try {
      const result = await query(args, api, extra)
      if (result.error) {
        const body = result.error.data as { message?: unknown } | undefined
        const message = sanitizeApiErrorMessage(body?.message, 'Sorry! Something Went Wrong')
        void showAlert(`Error ${result.error.status}`, message)
      }
      return result
    } catch (failure) {
      console.warn('API request error:', failure)
      throw failure
    }
  },
  endpoints: () => ({}),
})

storeReducers.inject(apiService)
laterMiddleware.addMiddleware(apiService.middleware)
const reset = () => void Store.dispatch(apiService.util.resetApiState())
reset() // An injected part of the state is there from the next action on.
onSignOut('clear', reset)
