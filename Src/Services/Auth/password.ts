export const MIN_PASSWORD_LENGTH = 6

/** Blanks count towards the length, but a password of blanks alone is refused. */
export const isUsablePassword = (password: string): boolean =>
  password.length >= MIN_PASSWORD_LENGTH && password.trim() !== ''
