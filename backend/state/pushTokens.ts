import { defineData } from './serverState'

type Phone = { person: number; deviceId: string | undefined }

/** Which phones get a person's push messages. A phone belongs to whoever registered it last. */
class PushTokens {
  private readonly phones = new Map<string, Phone>()

  add(token: string, phone: Phone) {
    this.phones.set(token, phone)
  }

  remove(token: string, person: number) {
    if (this.phones.get(token)?.person === person) this.phones.delete(token)
  }

  removeAll(person: number, deviceId?: string) {
    for (const [token, phone] of this.phones)
      if (phone.person === person && (!deviceId || phone.deviceId === deviceId))
        this.phones.delete(token)
  }

  tokensOf(person: number): string[] {
    return [...this.phones].flatMap(([token, phone]) => (phone.person === person ? [token] : []))
  }
}

export const pushTokensOf = defineData(() => new PushTokens())
