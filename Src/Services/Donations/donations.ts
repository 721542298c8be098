import { API_ENDPOINTS } from '@/Core/Network'
import { listIn } from '@/Core/readers'
import type { Id } from '@/Core/types'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { type DonorRequest, readDonorRequest, readDonorRequests } from './donorRequest'

const { donations } = API_ENDPOINTS

const oneIn = (raw: unknown): DonorRequest => requireParsed(readDonorRequest(raw))

/** Answers a request or an offer. The server accepts only one answer per person and post. */
export const createDonation = async (postId: string): Promise<DonorRequest> =>
  oneIn(await server.post(donations.base, { postId, donorType: 'self' }))

export const acceptDonation = async (donation: Id): Promise<DonorRequest> =>
  oneIn(await server.patch(donations.accept(donation)))

export const rejectDonation = async (donation: Id): Promise<DonorRequest> =>
  oneIn(await server.patch(donations.reject(donation)))

const listFrom = (response: unknown): DonorRequest[] => readDonorRequests(listIn(response)) ?? []

/** The answers to one of the viewer's own posts. */
export const getPostDonors = async (postId: string): Promise<DonorRequest[]> =>
  listFrom(await server.get(donations.byPost(postId)))

/** The answers that the viewer gave to other people's posts. */
export const getMyDonationHistory = async (): Promise<DonorRequest[]> =>
  listFrom(await server.get(donations.myHistory))
