import { HttpError } from '../frame/httpError'
import { defineData, type ServerState } from './serverState'

const MAX_ATTEMPTS = 10
const ATTEMPT_WINDOW_MS = 15 * 60_000

/**
 * Times of the wrong attempts for each secret, such as "PIN 101", the PIN of the person with id
 * 101.
 */
const wrongAttemptsOf = defineData(() => new Map<string, number[]>())

/**
 * Refuses a wrong password, code or PIN with `message`. After too many wrong attempts, even the
 * right one is refused for a while. `key` says what is guessed, and whose: "PIN 101".
 */
export function checkAttempt(state: ServerState, key: string, isCorrect: boolean, message: string) {
  const attempts = wrongAttemptsOf(state)
  const recent = (attempts.get(key) ?? []).filter((time) => time > Date.now() - ATTEMPT_WINDOW_MS)
  if (recent.length >= MAX_ATTEMPTS)
    throw new HttpError(429, 'That was wrong too often. Please wait a quarter of an hour.')
  if (isCorrect) {
    attempts.delete(key)
    return
  }
  attempts.set(key, [...recent, Date.now()])
  throw new HttpError(400, message)
}
