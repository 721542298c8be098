import { pictureIn } from '@/Core/Network/addresses'
import {
  filled,
  listOf,
  number,
  oneOf,
  type Reader,
  recordOf,
  shortName,
  withDefaults,
} from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { isoTime } from '@/Services/timestamps'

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
const counted: Reader<number> = (value) => {
  const found = number(value)
  return found !== undefined && found > 0 ? found : undefined
}

/** Some servers send a time as a database record, such as `{ $date: "…" }`. */
const wrapped: Reader<string> = (value) =>
  isRecord(value)
    ? ['$date', 'iso', 'value'].map((name) => isoTime(value[name])).find(Boolean)
    : isoTime(value)

const host = recordOf<ContestHost>({ id: counted, name: shortName, image: pictureIn })

const prize: Reader<ContestPrize> = (value) => {
  if (!isRecord(value)) return filled(value) ? { title: filled(value) } : undefined
  const { title, name, description }: AnyRecord = value
  return { title: filled(title) ?? filled(name), description: filled(description) }
}

/** Parses the server's record; `undefined` without an id, as the contest could not be opened. */
export const normalizeContest: Reader<Contest> = withDefaults(
  recordOf<Contest>(
    {
      id: filled,
      title: filled,
      description: filled,
      coverImage: pictureIn,
      allowedTypes: oneOf(...CONTEST_FORMATS),
      winnerCount: counted,
      prizes: listOf(prize),
      startDate: wrapped,
      endDate: wrapped,
      status: filled,
      creatorId: counted,
      pageId: counted,
      creator: host,
      page: host,
      participants: listOf(host),
      viewerPosition: counted,
      viewerEntryPostId: filled,
      createdAt: wrapped,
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
