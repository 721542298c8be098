import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import type { ThemePalette } from '@/Presentation/Theme/palettes'

interface BadgeStyle {
  /** `undefined` for a topic or status that the app does not know: show the server's word then. */
  label?: `support.topics.${Topic}` | `support.statuses.${keyof typeof STATUSES}`
  icon: IconName
  /** For light and dark backgrounds, with enough contrast for small text. */
  colours: readonly [light: string, dark: string]
}

const GREY = ['#5B6472', '#A3ABB8'] as const
const RED = ['#C62828', '#FF8A80'] as const
const AMBER = ['#8A5A00', '#F0C75E'] as const
const BLUE = ['#1D5FD0', '#7FB0FF'] as const
const VIOLET = ['#6D3FD8', '#B9A0FF'] as const
const GREEN = ['#1B7A43', '#5FD492'] as const

/** The topics of a ticket, in the order in which the form offers them. */
export const TOPICS = {
  DELETE_ACCOUNT: { icon: 'person-remove-outline', colours: RED },
  BUG_REPORT: { icon: 'bug-outline', colours: AMBER },
  BILLING: { icon: 'card-outline', colours: BLUE },
  CONTENT: { icon: 'flag-outline', colours: VIOLET },
  OTHER: { icon: 'help-circle-outline', colours: GREY },
} as const

type Topic = keyof typeof TOPICS
export const topicKeys = Object.keys(TOPICS) as Topic[]

const STATUSES = {
  PENDING: { icon: 'time-outline', colours: AMBER },
  IN_PROGRESS: { icon: 'sync-outline', colours: BLUE },
  RESOLVED: { icon: 'checkmark-circle-outline', colours: GREEN },
  CLOSED: { icon: 'lock-closed-outline', colours: GREY },
} as const

const hasKey = <Table extends object>(table: Table, name: string): name is keyof Table & string =>
  Object.hasOwn(table, name)

export const getTopicStyle = (tag: string): BadgeStyle =>
  hasKey(TOPICS, tag) ? { ...TOPICS[tag], label: `support.topics.${tag}` } : TOPICS.OTHER

export const getStatusStyle = (status: string): BadgeStyle =>
  hasKey(STATUSES, status)
    ? { ...STATUSES[status], label: `support.statuses.${status}` }
    : STATUSES.CLOSED

export const pickColour = (
  { colours: [light, dark] }: BadgeStyle,
  palette: ThemePalette,
): string => (palette.dark ? dark : light)

/** Whether the person can still reply to the ticket. */
export const isOpenTicket = ({ status }: { status: string }): boolean =>
  status !== 'RESOLVED' && status !== 'CLOSED'
