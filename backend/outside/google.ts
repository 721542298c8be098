/*
 * Draws a new id token for each account at registration. The route hands the tokens out, and the
 * service finds the account for a token that comes back, both using the same list in memory.
 */
import { randomUUID } from 'node:crypto'
import type { ApiServer } from '../frame/apiServer'

/** Fakes Google sign-in with two accounts to choose from. The second one is not registered yet. */
export function registerGoogleSignIn(server: ApiServer) {
  const accounts = [
    {
      id: 'google-farzana',
      email: 'farzana.a@tarnivel.test',
      name: 'Farzana Akter',
      photo: '/media/portraits/103.jpg',
    },
    {
      id: 'google-nusrat',
      email: 'nusrat.jahan@tarnivel.test',
      name: 'Nusrat Jahan',
      photo: '/media/portraits/260.jpg',
    },
  ].map((account) => ({ ...account, idToken: randomUUID() }))

  // Photo paths become full URLs on the host that the caller used.
  server.http.get('/google/accounts', async (request) =>
    accounts.map((account) => ({
      ...account,
      photo: `http://${request.headers.host ?? 'localhost'}${account.photo}`,
    })),
  )
  // An unknown token gives undefined.
  server.services.findGoogleAccount = (_state, token) =>
    accounts.find(({ idToken }) => idToken === token)
}
