import { parseImageUrl } from '@/Core/Network/baseUrls'
import {
  enumParser,
  listParser,
  nonEmptyText,
  type Parser,
  parseName,
  parseNumber,
  recordParser,
  withDefaults,
} from '@/Core/parsers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { parseTime } from '@/Services/timestamps'

const CONTEST_FORMATS = ['ALL', 'PHOTO', 'FLICK', 'VIDEO'] as const

/** Which kind of entry a contest accepts. "VIDEO" is a Dodar. */
export type ContestFormat = (typeof CONTEST_FORMATS)[number]

export interface ContestHost {
  id?: number
  name?: string
  image?: string
}

export interface ContestPrize {
  title?: string
  description?: string
}

/** A contest as all screens use it. Texts that the server leaves out are empty. */
export interface Contest {
  id: string
  title: string
  description: string
  coverImage?: string
  allowedTypes: ContestFormat
  winnerCount: number
  prizes: ContestPrize[]
  startDate?: string
  endDate?: string
  /** "PENDING" until the staff has decided, then "APPROVED" or "REJECTED". */
  status: string
  /** The person who submitted the contest, and the page that hosts it, if any. */
  creatorId?: number
  pageId?: number
  creator?: ContestHost
  page?: ContestHost
  participants: ContestHost[]
  /** The viewer's place in the ranking, from 1. A fresh entry has none yet. */
  viewerPosition?: number
  viewerEntryPostId?: string
  createdAt?: string
}

/** Positive numbers only: the server sends 0 for an unknown value. */
const parsePositive: Parser<number> = (value) => {
  const parsed = parseNumber(value)
  return parsed !== undefined && parsed > 0 ? parsed : undefined
}

/** Some servers send a time as a database record, such as `{ $date: "…" }`. */
const parseContestTime: Parser<string> = (value) =>
  isRecord(value)
    ? ['$date', 'iso', 'value'].map((name) => parseTime(value[name])).find(Boolean)
    : parseTime(value)

const parseHost = recordParser<ContestHost>({
  id: parsePositive,
  name: parseName,
  image: parseImageUrl,
})

const parsePrize: Parser<ContestPrize> = (value) => {
  if (!isRecord(value)) return nonEmptyText(value) ? { title: nonEmptyText(value) } : undefined
  const { title, name, description }: AnyRecord = value
  return {
    title: nonEmptyText(title) ?? nonEmptyText(name),
    description: nonEmptyText(description),
  }
}

/** Parses the server's record; `undefined` without an id, as the contest could not be opened. */
export const normalizeContest: Parser<Contest> = withDefaults(
  recordParser<Contest>(
    {
      id: nonEmptyText,
      title: nonEmptyText,
      description: nonEmptyText,
      coverImage: parseImageUrl,
      allowedTypes: enumParser(...CONTEST_FORMATS),
      winnerCount: parsePositive,
      prizes: listParser(parsePrize),
      startDate: parseContestTime,
      endDate: parseContestTime,
      status: nonEmptyText,
      creatorId: parsePositive,
      pageId: parsePositive,
      creator: parseHost,
      page: parseHost,
      participants: listParser(parseHost),
      viewerPosition: parsePositive,
      viewerEntryPostId: nonEmptyText,
      createdAt: parseContestTime,
    },
    ['id'],
  ),
  {
    title: '',
    description: '',
    allowedTypes: 'ALL',
    winnerCount: 0,
    prizes: [],
    status: 'PENDING',
    participants: [],
  },
)
