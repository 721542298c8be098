import type { Person } from './person'
import { newToken } from './secrets'
import { defineData } from './serverState'

export const accessTokenSeconds = 3600
export const refreshTokenSeconds = 30 * 24 * 3600
/** How long a used refresh token stays valid, in case the response with the new one was lost. */
const graceMs = 60_000

export type Session = {
  personId: number
  deviceId: string | undefined
  token: string
  refreshToken: string
  /** This session's access tokens and refresh tokens, with the times when they expire. */
  accessTokens: Map<string, number>
  refreshTokens: Map<string, number>
}

const isValid = (tokens: Map<string, number>, token: string) =>
  (tokens.get(token) ?? 0) > Date.now()

function renewTokens(session: Session): Session {
  session.token = newToken()
  session.refreshToken = newToken()
  session.accessTokens.set(session.token, Date.now() + accessTokenSeconds * 1000)
  session.refreshTokens.set(session.refreshToken, Date.now() + refreshTokenSeconds * 1000)
  return session
}

class Sessions {
  private readonly sessions = new Set<Session>()

  start(person: Person, deviceId: string | undefined): Session {
    const tokens = {
      token: '',
      refreshToken: '',
      accessTokens: new Map(),
      refreshTokens: new Map(),
    }
    const session = renewTokens({ personId: person.id, deviceId, ...tokens })
    this.sessions.add(session)
    return session
  }

  findByToken(token: string): Session | undefined {
    return this.all().find(({ accessTokens }) => isValid(accessTokens, token))
  }

  refresh(refreshToken: string): Session | undefined {
    const session = this.all().find(({ refreshTokens }) => isValid(refreshTokens, refreshToken))
    if (!session) return undefined
    const isRepeated = session.refreshToken !== refreshToken
    if (isRepeated && isValid(session.accessTokens, session.token)) return session
    session.refreshTokens.set(refreshToken, Date.now() + graceMs)
    return renewTokens(session)
  }

  of(personId: number): Session[] {
    return this.all().filter((session) => session.personId === personId)
  }

  /** Ends the sessions of a person, or only those of one device. */
  end(personId: number, deviceId?: string) {
    for (const session of this.of(personId))
      if (!deviceId || session.deviceId === deviceId) this.sessions.delete(session)
  }

  /** Expires the person's access tokens. The sessions can still be refreshed. */
  expireAccessTokens(personId: number) {
    for (const session of this.of(personId)) session.accessTokens.clear()
  }

  private all() {
    return [...this.sessions]
  }
}

export const sessionsOf = defineData(() => new Sessions())
