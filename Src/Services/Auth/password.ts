export const SHORTEST_PASSWORD = 6

/** Blanks count towards the length, but a password of blanks alone is refused. */
export const isUsablePassword = (password: string): boolean =>
  password.length >= SHORTEST_PASSWORD && password.trim() !== ''
