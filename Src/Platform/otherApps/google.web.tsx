import { showUntilAnswered } from '../dialogs/questions'
import { send } from '../network/http'
import { PlatformError } from '../phone/error'
import { GoogleAccounts } from './GoogleAccounts'
import type { GoogleAccount, SignInWithGoogle } from './google.types'

export type { GoogleAccount } from './google.types'

/** The accounts to choose from come from the local back end. */
export const signInWithGoogle: SignInWithGoogle = async () => {
  const server = process.env.EXPO_PUBLIC_BASE_URL || location.origin
  let accounts: GoogleAccount[]
  try {
    const { text } = await send({
      method: 'GET',
      url: new URL('/google/accounts', server).href,
      timeoutMs: 15_000,
    })
    accounts = JSON.parse(text)
    if (!Array.isArray(accounts)) throw new Error('no list of accounts')
  } catch (cause) {
    throw new PlatformError('failed', 'Google sign-in failed', { cause })
  }
  return showUntilAnswered<GoogleAccount>((answer) => (
    <GoogleAccounts accounts={accounts} onAnswer={answer} />
  ))
}
