import '@/Presentation/Translations/translator'
// Runs these two files at the start, though most imports are lazy: they register what a sign-out
// does, such as removing notifications. A session may end before anything else loads them.
import '@/Navigation/Arrivals/arrivals'
import '@/Services/Notifications/pushRegistration'
import { checkUser } from '@/Core/Session/checkUser'
import { currentToken } from '@/Core/Session/token'
import { Store } from '@/Core/Store/store'
import { App } from '@/Navigation/App'
import { persistPendingPushNotification } from '@/Navigation/Arrivals/arrivals'
import { showBackgroundDataPushNotification } from '@/Navigation/Arrivals/showPushNotification'
import { onUncaughtError } from '@/Platform/frame/appState'
import { registerApp } from '@/Platform/frame/registerApp'
import { startApp } from '@/Platform/frame/start'
import { handleNoticesInBackground } from '@/Platform/notices/notices'
import { handlePushInBackground } from '@/Platform/notices/push'
import { prefetchFirstPage } from '@/Services/Posts/lists/feedPages'

onUncaughtError((error, fatal) => {
  console.error('[GlobalHandler]', fatal ? 'FATAL' : 'non-fatal', error)
})

startApp(() => {
  // Android may run this file only for these two handlers, without a screen.
  handleNoticesInBackground((notice) => persistPendingPushNotification(notice))
  handlePushInBackground((message) => showBackgroundDataPushNotification(message))

  // Restores a stored session synchronously, so that the first render already has it.
  void Store.dispatch(checkUser())

  registerApp(App, () => {
    // Without a session, skip this: a new user need not wait for the code that parses posts.
    if (currentToken()) prefetchFirstPage()
  })
})
