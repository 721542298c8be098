import { onSignOut } from '@/Core/Session/sessionTasks'

interface Kept<Arguments extends unknown[], Answer> {
  (...given: Arguments): Promise<Answer>
  /** The next call asks the server. What is under way still answers those who have asked. */
  forget(): void
}

/**
 * A load whose answer serves for a while, for each set of arguments. Calls at the same time share one
 * request; a failure is kept for nobody, and signing out ends everything.
 */
export function keptFor<Arguments extends (string | number | boolean | undefined)[], Answer>(
  lifetimeMs: number,
  load: (...given: Arguments) => Promise<Answer>,
): Kept<Arguments, Answer> {
  const kept = new Map<string, { at: number; answer: Promise<Answer> }>()
  const forget = () => kept.clear()
  onSignOut('clear', forget)

  const ask = (...given: Arguments) => {
    const name = JSON.stringify(given)
    const known = kept.get(name)
    if (known && Date.now() - known.at < lifetimeMs) return known.answer
    const own = { at: Date.now(), answer: load(...given) }
    kept.set(name, own)
    own.answer.catch(() => {
      if (kept.get(name) === own) kept.delete(name)
    })
    return own.answer
  }
  return Object.assign(ask, { forget })
}
