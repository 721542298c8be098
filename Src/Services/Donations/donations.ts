import { API_ENDPOINTS } from '@/Core/Network'
import { listOrEmpty } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { type DonorRequest, parseDonorRequest, parseDonorRequests } from './donorRequest'

const { donations } = API_ENDPOINTS

const parseDonation = (raw: unknown): DonorRequest => requireParsed(parseDonorRequest(raw))

/** Answers a request or an offer. The server accepts only one answer per person and post. */
export const createDonation = async (postId: string): Promise<DonorRequest> =>
  parseDonation(await server.post(donations.base, { postId, donorType: 'self' }))

export const acceptDonation = async (donationId: Id): Promise<DonorRequest> =>
  parseDonation(await server.patch(donations.accept(donationId)))

export const rejectDonation = async (donationId: Id): Promise<DonorRequest> =>
  parseDonation(await server.patch(donations.reject(donationId)))

const parseDonations = (response: unknown): DonorRequest[] =>
  parseDonorRequests(listOrEmpty(response)) ?? []

/** The answers to one of the viewer's own posts. */
export const getPostDonors = async (postId: string): Promise<DonorRequest[]> =>
  parseDonations(await server.get(donations.byPost(postId)))

/** The answers that the viewer gave to other people's posts. */
export const getMyDonationHistory = async (): Promise<DonorRequest[]> =>
  parseDonations(await server.get(donations.myHistory))
