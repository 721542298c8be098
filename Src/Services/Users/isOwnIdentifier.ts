import type { CurrentUserProfile, Id } from '@/Core/types'

const normalize = (value: unknown) =>
  String(value ?? '')
    .trim()
    .replace(/^@+/, '')

/** Whether an id or user name from a link, a post or a list names the signed-in person. */
export function isOwnIdentifier(identifier?: Id, me?: CurrentUserProfile | null): boolean {
  const name = normalize(identifier)
  return (
    name !== '' && [me?.id, me?.user_id, me?.username].some((value) => normalize(value) === name)
  )
}
