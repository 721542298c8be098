import { Refusal } from '../frame/refusal'
import { type World, worldPart } from './world'

const MOST = 10
const FORGOTTEN_AFTER_MS = 15 * 60_000

/**
 * Times of the wrong attempts for each secret, such as "PIN 101", the PIN of the person with id
 * 101.
 */
const guessesOf = worldPart(() => new Map<string, number[]>())

/**
 * Refuses a wrong password, code or PIN with `message`. After too many wrong attempts, even the
 * right one is refused for a while. `secret` says what is guessed, and whose: "PIN 101".
 */
export function needRightGuess(world: World, secret: string, isRight: boolean, message: string) {
  const guesses = guessesOf(world)
  const recent = (guesses.get(secret) ?? []).filter(
    (time) => time > Date.now() - FORGOTTEN_AFTER_MS,
  )
  if (recent.length >= MOST)
    throw new Refusal(429, 'That was wrong too often. Please wait a quarter of an hour.')
  if (isRight) {
    guesses.delete(secret)
    return
  }
  guesses.set(secret, [...recent, Date.now()])
  throw new Refusal(400, message)
}
