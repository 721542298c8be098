import { useState } from 'react'
import { Provider } from 'react-redux'
import { ActiveProfileProvider } from '@/Core/ActiveProfile/ActiveProfile'
import { Store } from '@/Core/Store/store'
import { PlatformRoot } from '@/Platform/frame/PlatformRoot'
import { LookProvider } from '@/Presentation/Theme/LookProvider'
import { fetchFirstPageEarly } from '@/Services/Posts/feedPages'
import { AfterStart } from './AfterStart'
import { AppErrorBoundary } from './AppErrorBoundary'
import { AppNavigator } from './AppNavigator'

/** Not before there is a screen: for a push message the system runs the app without any. */
function askForFirstPage() {
  const { isLogin, isProfileComplete } = Store.getState().user
  if (isLogin && isProfileComplete) fetchFirstPageEarly()
}

/** What every screen can rely on, from the outside in. */
export function App() {
  useState(askForFirstPage)
  return (
    <PlatformRoot>
      <AppErrorBoundary>
        <Provider store={Store}>
          <LookProvider>
            <ActiveProfileProvider>
              <AppNavigator />
              <AfterStart />
            </ActiveProfileProvider>
          </LookProvider>
        </Provider>
      </AppErrorBoundary>
    </PlatformRoot>
  )
}
