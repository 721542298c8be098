import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import { onReconnect } from '@/Platform/network/network'
import { getFcmToken, onPushToken } from '@/Platform/notices/push'
import { askPermission } from '@/Platform/phone/permissions'
import { addFcmToken, removeFcmToken } from '@/Services/Users/pushToken'

/** Sends the person's push messages to this phone, also after it got another address. */
export function registerPushNotifications(): () => void {
  let isOver = false
  let isKnown = false
  let isAllowed: Promise<boolean> | undefined

  const register = async (given?: string) => {
    try {
      isAllowed ??= askPermission('notices').then((answer) => answer === 'granted')
      if (!(await isAllowed)) return
      const address = given ?? (await getFcmToken())
      if (isOver || !address || !currentToken()) return
      await addFcmToken(address)
      isKnown = true
    } catch (error) {
      console.warn('Push notification registration failed:', error)
    }
  }

  void register()
  const ends = [
    onPushToken((address) => void register(address)),
    onReconnect(() => {
      if (!isKnown) void register()
    }),
  ]
  return () => {
    isOver = true
    for (const end of ends) end()
  }
}

onSignOut('after', async ({ token }) => {
  const address = token && (await getFcmToken())
  if (address) await removeFcmToken(address, token)
})
