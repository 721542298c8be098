import { API_ENDPOINTS } from '@/Core/Network'
import { flag, number, recordOf, text } from '@/Core/readers'
import type { Id, VerificationPlan } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import { server } from '@/Services/server'

/** What the badge costs, and whether it can be bought at present. */
export interface VerificationConfig {
  buyEnabled: boolean
  currency: string
  monthlyAmount: number
  yearlyAmount: number
  message: string
}

const configIn = recordOf<VerificationConfig>({
  buyEnabled: flag,
  currency: text,
  monthlyAmount: number,
  yearlyAmount: number,
  message: text,
})

export const fetchVerificationConfig = async (): Promise<VerificationConfig | undefined> =>
  configIn(await server.get(API_ENDPOINTS.users.verificationConfig, { _ts: Date.now() }))

interface IdPhoto {
  uri?: string
  type?: string
  fileName?: string
  name?: string
}

export interface VerificationCheckoutRequest {
  plan: VerificationPlan
  useWallet?: boolean
  /** For the badge of a page. */
  pageId?: Id | null
  frontImage?: IdPhoto | null
  backImage?: IdPhoto | null
}

export interface VerificationCheckoutResult {
  /** "wallet" when the balance has paid; anything else leads to `checkoutUrl`. */
  paymentMode: string
  checkoutUrl?: string
  /** "ACTIVE" at once, or the paid request waits for approval. */
  status: string
}

const resultIn = recordOf<VerificationCheckoutResult>({
  paymentMode: text,
  checkoutUrl: text,
  status: text,
})

export async function createVerificationCheckout({
  plan,
  useWallet,
  pageId,
  frontImage,
  backImage,
}: VerificationCheckoutRequest): Promise<VerificationCheckoutResult | undefined> {
  const form = new FormData()
  form.append('plan', plan)
  if (useWallet) form.append('useWallet', 'true')
  if (pageId !== undefined && pageId !== null) form.append('pageId', String(pageId))
  appendIdPhoto(form, 'front', frontImage)
  appendIdPhoto(form, 'back', backImage)
  return resultIn(await server.form(API_ENDPOINTS.users.verificationCheckout, form))
}

function appendIdPhoto(form: FormData, side: 'front' | 'back', photo?: IdPhoto | null): void {
  if (!photo?.uri) return
  appendFile(form, `national_id_${side}`, {
    uri: photo.uri,
    type: photo.type || 'image/jpeg',
    name: photo.fileName || photo.name || `national-id-${side}.jpg`,
  })
}
