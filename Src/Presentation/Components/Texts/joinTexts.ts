/**
 * The screen reader label of a control with several texts: joins them all, as voice control finds a
 * control by the words that the user sees on it.
 */
export const joinTexts = (...texts: (string | false | null | undefined)[]): string =>
  texts.filter(Boolean).join(', ')
