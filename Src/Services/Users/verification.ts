import { API_ENDPOINTS } from '@/Core/Network'
import type { Id, VerificationPlan } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import { server } from '@/Services/server'

type Token = string | null | undefined

/** What the badge costs, and whether it can be bought at present. */
export interface VerificationConfig {
  buyEnabled: boolean
  currency: string
  monthlyAmount: number
  yearlyAmount: number
  message: string
}

export async function fetchVerificationConfig(token: Token) {
  return server.get<VerificationConfig>(API_ENDPOINTS.users.verificationConfig, token, {
    _ts: Date.now(),
  })
}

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

export async function createVerificationCheckout(
  { plan, useWallet, pageId, frontImage, backImage }: VerificationCheckoutRequest,
  token: Token,
) {
  const form = new FormData()
  form.append('plan', plan)
  if (useWallet) form.append('useWallet', 'true')
  if (pageId !== undefined && pageId !== null) form.append('pageId', String(pageId))
  appendIdPhoto(form, 'front', frontImage)
  appendIdPhoto(form, 'back', backImage)
  return server.form<VerificationCheckoutResult>(
    API_ENDPOINTS.users.verificationCheckout,
    token,
    form,
  )
}

function appendIdPhoto(form: FormData, side: 'front' | 'back', photo?: IdPhoto | null): void {
  if (!photo?.uri) return
  appendFile(form, `national_id_${side}`, {
    uri: photo.uri,
    type: photo.type || 'image/jpeg',
    name: photo.fileName || photo.name || `national-id-${side}.jpg`,
  })
}
