import '@/Presentation/Translations/translator'
// The bundle runs a file when it is first used. These two have to be there for a session that ends
// before anything else needs them, or its messages would go on showing.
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
import { fetchFirstPageEarly } from '@/Services/Posts/lists/feedPages'

onUncaughtError((error, fatal) => {
  console.error('[GlobalHandler]', fatal ? 'FATAL' : 'non-fatal', error)
})

startApp(() => {
  // The system may run this file for these two alone, without a screen.
  handleNoticesInBackground((notice) => persistPendingPushNotification(notice))
  handlePushInBackground((message) => showBackgroundDataPushNotification(message))

  // Before anything is drawn: a stored session is there at once, so most starts need no splash.
  void Store.dispatch(checkUser())

  registerApp(App, () => {
    // Whoever opens the app for the first time need not wait for the code that reads posts.
    if (currentToken()) fetchFirstPageEarly()
  })
})
