import { API_ENDPOINTS } from '@/Core/Network'
import { listIn } from '@/Core/readers'
import type { Id } from '@/Core/types'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { type DonorRequest, readDonorRequest, readDonorRequests } from './donorRequest'

const { donations } = API_ENDPOINTS

const oneIn = (raw: unknown): DonorRequest => requireParsed(readDonorRequest(raw))

/** Answers a request. The server takes one answer from each person. */
export const createDonation = async (postId: string): Promise<DonorRequest> =>
  oneIn(await server.post(donations.base, { postId, donorType: 'self' }))

export const acceptDonation = async (donation: Id): Promise<DonorRequest> =>
  oneIn(await server.patch(donations.accept(donation)))

export const rejectDonation = async (donation: Id): Promise<DonorRequest> =>
  oneIn(await server.patch(donations.reject(donation)))

const listFrom = (response: unknown): DonorRequest[] => readDonorRequests(listIn(response)) ?? []

/** The answers to a post of the viewer's own. */
export const getPostDonors = async (postId: string): Promise<DonorRequest[]> =>
  listFrom(await server.get(donations.byPost(postId)))

/** The viewer's own answers. */
export const getMyDonationHistory = async (): Promise<DonorRequest[]> =>
  listFrom(await server.get(donations.myHistory))
