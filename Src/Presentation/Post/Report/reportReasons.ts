/** The reasons to report a post or comment, in the order of the list. */
export const REPORT_REASONS = [
  'SPAM',
  'HARASSMENT',
  'HATE_SPEECH',
  'VIOLENCE',
  'NUDITY',
  'FALSE_INFORMATION',
  'SELF_HARM',
  'INTELLECTUAL_PROPERTY',
  'OTHER',
] as const

export type ReportReason = (typeof REPORT_REASONS)[number]
