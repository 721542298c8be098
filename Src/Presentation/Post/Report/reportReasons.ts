/** In the order in which they are offered. */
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
