import { Provider } from 'react-redux'
import { ActiveProfileProvider } from '@/Core/ActiveProfile/ActiveProfile'
import { Store } from '@/Core/Store/store'
import { PlatformRoot } from '@/Platform/frame/PlatformRoot'
import { ThemeAndLanguageProvider } from '@/Presentation/Theme/ThemeAndLanguageProvider'
import { AppErrorBoundary } from './AppErrorBoundary'
import { AppNavigator } from './AppNavigator'
import { DeferredBackgroundWork } from './DeferredBackgroundWork'

/** The providers around all screens, the outermost first. */
export function App() {
  return (
    <PlatformRoot>
      <AppErrorBoundary>
        <Provider store={Store}>
          <ThemeAndLanguageProvider>
            <ActiveProfileProvider>
              <AppNavigator />
              <DeferredBackgroundWork />
            </ActiveProfileProvider>
          </ThemeAndLanguageProvider>
        </Provider>
      </AppErrorBoundary>
    </PlatformRoot>
  )
}
