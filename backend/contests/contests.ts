import { Records } from '../frame/records'
import { hasPagePermission, pagesOf } from '../state/pages'
import type { Person } from '../state/person'
import { defineData, type ServerState } from '../state/serverState'
import { seedContests } from './seedContests'

export const allowedTypes = ['ALL', 'PHOTO', 'FLICK', 'VIDEO'] as const

export type Contest = {
  id: string
  title: string
  description: string
  coverImage?: string
  type: string
  allowedTypes: (typeof allowedTypes)[number]
  winnerCount: number
  prizes: { rank: string; description: string }[]
  startDate: string
  endDate?: string
  phone: string
  website?: string
  status: 'PENDING' | 'APPROVED' | 'REJECTED'
  /** `id` of the person who submitted it. `page`: `id` of the page that hosts it, if any. */
  creator: number
  page?: number
  createdAt: string
  updatedAt: string
}

export const contestsOf = defineData((state) => {
  const contests = new Records<Contest>('contest')
  for (const contest of seedContests(state)) contests.add(contest)
  return contests
})

export const isLive = ({ status, startDate, endDate }: Contest, now = new Date().toISOString()) =>
  status === 'APPROVED' && startDate <= now && (!endDate || now < endDate)

/** Whether the contest is the person's own, or of a page to which they have full access. */
export const isOwnContest = (state: ServerState, viewer: Person | undefined, contest: Contest) =>
  viewer !== undefined &&
  (contest.creator === viewer.id ||
    (contest.page !== undefined &&
      hasPagePermission(state, viewer, pagesOf(state).pages.get(contest.page), 'full_access')))

/** The contest's fields that are sent with each post that takes part in it. */
export const serializeContestSummary = ({
  id,
  title,
  type,
  coverImage,
  status,
  endDate,
  allowedTypes: types,
}: Contest) => ({ id, title, type, coverImage, status, endDate, allowedTypes: types })
