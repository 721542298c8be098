import { type ChildProcess, spawn } from 'node:child_process'
import { request } from 'node:http'
import path from 'node:path'
import { createInterface } from 'node:readline'
import { DeviceEventEmitter, NativeModules } from 'react-native'

/** A request as React Native passes it to Android. */
interface SentRequest {
  method: string
  address: string
  headers: Record<string, string>
  body: { string?: string; formData?: FormPart[] }
}

interface FormPart {
  fieldName: string
  string?: string
  headers: [string, string][]
}

const BOUNDARY = 'end-of-part'

/** Encodes a form as Android does on a phone, but without files: no test sends any. */
function multipartText(parts: FormPart[]): string {
  const encoded = parts.map(({ headers, string }) => {
    const headerLines = headers.map(([name, value]) => `${name}: ${value}`).join('\r\n')
    return `--${BOUNDARY}\r\n${headerLines}\r\n\r\n${string}\r\n`
  })
  return `${encoded.join('')}--${BOUNDARY}--\r\n`
}

const root = path.join(__dirname, '../../..')

/** Mocks Android's network: sends all requests to a local back end, whatever their host. */
export class PhoneNetwork {
  readonly sent: SentRequest[] = []

  private constructor(
    private serverUrl: string,
    private server: ChildProcess,
  ) {
    NativeModules.Networking.sendRequest.mockImplementation(
      (
        method: string,
        url: string,
        id: number,
        headers: [string, string][],
        body: SentRequest['body'],
      ) => {
        const sent = { method, address: url, headers: Object.fromEntries(headers), body }
        this.sent.push(sent)
        this.forward(sent).then(
          ({ status, text }) => {
            DeviceEventEmitter.emit('didReceiveNetworkResponse', [id, status, {}, url])
            DeviceEventEmitter.emit('didReceiveNetworkData', [id, text])
            DeviceEventEmitter.emit('didCompleteNetworkResponse', [id, '', false])
          },
          (error) => {
            if (this.server.killed) return
            DeviceEventEmitter.emit('didCompleteNetworkResponse', [id, String(error), false])
          },
        )
      },
    )
  }

  static async start(): Promise<PhoneNetwork> {
    const args = ['--import', 'tsx', 'backend/main.ts', '--port', '0']
    const server = spawn(process.execPath, args, {
      cwd: root,
      // Passed explicitly: Jest sets the passphrases only in its own copy of the environment, which
      // a child process does not inherit.
      env: { ...process.env },
      stdio: ['ignore', 'pipe', 'inherit'],
    })
    for await (const line of createInterface({ input: server.stdout })) {
      if (line.startsWith('http')) return new PhoneNetwork(line.trim(), server)
    }
    throw new Error('The local back end did not start.')
  }

  end(): Promise<void> {
    return new Promise((resolve) => {
      this.server.once('close', () => resolve())
      this.server.kill()
    })
  }

  /** Creates a session for a person, as if they had signed in on this phone earlier. */
  async signIn(person: string): Promise<{ user: { isProfileComplete: boolean } }> {
    const { text } = await this.forward({
      method: 'POST',
      address: `${process.env.EXPO_PUBLIC_BASE_URL}control/sign-in`,
      headers: { 'Content-Type': 'application/json' },
      body: { string: JSON.stringify({ person, deviceId: 'test-phone' }) },
    })
    return JSON.parse(text).responseObject
  }

  private forward({ method, address: url, headers, body }: SentRequest) {
    return new Promise<{ status: number; text: string }>((resolve, reject) => {
      const { pathname, search } = new URL(url)
      const contentTypeHeader = body.formData && {
        'content-type': `multipart/form-data; boundary=${BOUNDARY}`,
      }
      const forwarded = request(`${this.serverUrl}${pathname}${search}`, {
        method,
        headers: { ...headers, ...contentTypeHeader },
      })
      forwarded.on('error', reject)
      forwarded.on('response', (response) => {
        let text = ''
        response.setEncoding('utf8')
        response.on('data', (chunk) => {
          text += chunk
        })
        response.on('end', () => resolve({ status: response.statusCode ?? 0, text }))
      })
      forwarded.end(body.formData ? multipartText(body.formData) : body.string)
    })
  }
}
