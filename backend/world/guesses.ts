import { Refusal } from '../frame/refusal'
import { type World, worldPart } from './world'

const MOST = 10
const FORGOTTEN_AFTER_MS = 15 * 60_000

/** When what was guessed wrong, by the secret that was guessed at. */
const guessesOf = worldPart(() => new Map<string, number[]>())

/**
 * Refuses a wrong password, code or PIN with this message. `secret` names whose it is: after too many
 * wrong ones even the right one is refused for a while.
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
