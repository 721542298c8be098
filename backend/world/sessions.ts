import type { Person } from './person'
import { newToken } from './secrets'
import { worldPart } from './world'

export const bearerSeconds = 3600
export const refreshSeconds = 30 * 24 * 3600
/** How long a used refresh token stays valid, in case the response with the new one was lost. */
const graceMs = 60_000

export type Session = {
  personId: number
  deviceId: string | undefined
  token: string
  refreshToken: string
  /** This session's access tokens and refresh tokens, with the times when they expire. */
  bearers: Map<string, number>
  refreshTokens: Map<string, number>
}

const isGood = (tokens: Map<string, number>, token: string) => (tokens.get(token) ?? 0) > Date.now()

function renew(session: Session): Session {
  session.token = newToken()
  session.refreshToken = newToken()
  session.bearers.set(session.token, Date.now() + bearerSeconds * 1000)
  session.refreshTokens.set(session.refreshToken, Date.now() + refreshSeconds * 1000)
  return session
}

class Sessions {
  private readonly open = new Set<Session>()

  start(person: Person, deviceId: string | undefined): Session {
    const tokens = { token: '', refreshToken: '', bearers: new Map(), refreshTokens: new Map() }
    const session = renew({ personId: person.id, deviceId, ...tokens })
    this.open.add(session)
    return session
  }

  withToken(token: string): Session | undefined {
    return this.all().find(({ bearers }) => isGood(bearers, token))
  }

  refresh(refreshToken: string): Session | undefined {
    const session = this.all().find(({ refreshTokens }) => isGood(refreshTokens, refreshToken))
    if (!session) return undefined
    const isRepeated = session.refreshToken !== refreshToken
    if (isRepeated && isGood(session.bearers, session.token)) return session
    session.refreshTokens.set(refreshToken, Date.now() + graceMs)
    return renew(session)
  }

  of(personId: number): Session[] {
    return this.all().filter((session) => session.personId === personId)
  }

  /** Ends the sessions of a person, or only those of one device. */
  end(personId: number, deviceId?: string) {
    for (const session of this.of(personId))
      if (!deviceId || session.deviceId === deviceId) this.open.delete(session)
  }

  /** Expires the person's access tokens. The sessions can still be refreshed. */
  expireBearers(personId: number) {
    for (const session of this.of(personId)) session.bearers.clear()
  }

  private all() {
    return [...this.open]
  }
}

export const sessionsOf = worldPart(() => new Sessions())
