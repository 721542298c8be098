import type { AddressInfo } from 'node:net'
import path from 'node:path'
import { ensureSettings } from '../scripts/settings'
import { registerFeatures } from './features'
import { ApiServer, type Passphrases } from './frame/apiServer'
import { serveApp } from './frame/appPages'
import type { SampleDataOptions } from './state/serverState'

type ServerOptions = Partial<SampleDataOptions> & {
  /** 0 picks a free port. */
  port?: number
  /** The address to listen on. By default, only this machine can reach the server. */
  host?: string
  /** The folder of the built app, or the URL of its development server. */
  app?: string
  passphrases?: Passphrases
}

export type RunningServer = { address: string; apiServer: ApiServer; close(): Promise<void> }

function readPassphrases(): Passphrases {
  const settings = ensureSettings()
  return {
    client: settings.EXPO_PUBLIC_CLIENT_PASSPHRASE,
    server: settings.EXPO_PUBLIC_SERVER_PASSPHRASE,
  }
}

export async function startServer(options: ServerOptions = {}): Promise<RunningServer> {
  const { port = 0, host = '127.0.0.1', posts = 300, chats = 0 } = options
  const apiServer = new ApiServer(options.passphrases ?? readPassphrases(), { posts, chats })
  registerFeatures(apiServer)
  serveApp(apiServer, options.app ?? path.join(__dirname, '..', 'dist', 'web'))
  await apiServer.http.listen({ port, host })
  const { port: usedPort } = apiServer.http.server.address() as AddressInfo
  return {
    address: `http://localhost:${usedPort}`,
    apiServer,
    close: async () => {
      apiServer.state.cancelTimers()
      // Close push streams and keep-alive connections too: the server would wait for them.
      apiServer.http.server.close()
      apiServer.http.server.closeAllConnections()
      await apiServer.sockets.close()
      await apiServer.http.close()
    },
  }
}
