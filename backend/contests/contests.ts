import { Records } from '../frame/records'
import { photo } from '../media/catalogue'
import { worldPart } from '../world/world'

/** What a post tells of the contest that it was entered in. */
export type Contest = {
  id: string
  title: string
  type: string
  coverImage?: string
  status: 'PENDING' | 'APPROVED' | 'REJECTED'
  startDate: string
  endDate?: string
  allowedTypes: 'ALL' | 'PHOTO' | 'FLICK' | 'VIDEO'
}

export const contestsOf = worldPart((world) => {
  const contests = new Records<Contest>('contest')
  contests.add({
    id: 'co-rain',
    title: 'Rain in Dhaka',
    type: 'PHOTOGRAPHY',
    coverImage: photo('monsoon-street').url,
    status: 'APPROVED',
    startDate: world.ago({ days: 9 }),
    endDate: world.ago({ days: -5 }),
    allowedTypes: 'PHOTO',
  })
  return contests
})

export const isLive = ({ status, startDate, endDate }: Contest, now = new Date().toISOString()) =>
  status === 'APPROVED' && startDate <= now && (!endDate || now < endDate)

export const showEntryContest = ({
  id,
  title,
  type,
  coverImage,
  status,
  endDate,
  allowedTypes,
}: Contest) => ({ id, title, type, coverImage, status, endDate, allowedTypes })
