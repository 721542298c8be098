/**
 * What a screen reader calls a control with several texts: all that is written there, in that order.
 * Those who speak to their phone say the words that they see.
 */
export const spokenName = (...texts: (string | false | null | undefined)[]): string =>
  texts.filter(Boolean).join(', ')
