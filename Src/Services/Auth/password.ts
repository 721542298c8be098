export const SHORTEST_PASSWORD = 6

/** Blanks count as typed, but alone they protect nobody. */
export const isUsablePassword = (password: string): boolean =>
  password.length >= SHORTEST_PASSWORD && password.trim() !== ''
