import { API_ENDPOINTS } from '@/Core/Network'
import { flag, number, recordOf, text, withDefaults } from '@/Core/readers'
import type { Id, VerificationPlan } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import { server } from '@/Services/server'
import { usable } from '@/Services/usable'
import { ID_SIDES, type IdPhotos } from './idPhotos'

/** What the badge costs, and whether it can be bought at present. */
export interface VerificationConfig {
  buyEnabled: boolean
  currency: string
  monthlyAmount: number
  yearlyAmount: number
  message: string
}

const configIn = withDefaults(
  recordOf<VerificationConfig>(
    {
      buyEnabled: flag,
      currency: text,
      monthlyAmount: number,
      yearlyAmount: number,
      message: text,
    },
    // Without them nobody knows what to pay.
    ['currency', 'monthlyAmount', 'yearlyAmount'],
  ),
  { buyEnabled: true, message: '' },
)

export const fetchVerificationConfig = async (): Promise<VerificationConfig> =>
  usable(configIn(await server.get(API_ENDPOINTS.users.verificationConfig, { _ts: Date.now() })))

interface VerificationCheckoutRequest {
  plan: VerificationPlan
  useWallet?: boolean
  /** For the badge of a page. */
  pageId?: Id
  photos?: IdPhotos
}

export interface VerificationCheckoutResult {
  /** "wallet" when the balance has paid; anything else leads to `checkoutUrl`. */
  paymentMode?: string
  checkoutUrl?: string
}

const resultIn = recordOf<VerificationCheckoutResult>({ paymentMode: text, checkoutUrl: text })

export async function createVerificationCheckout({
  plan,
  useWallet,
  pageId,
  photos = {},
}: VerificationCheckoutRequest): Promise<VerificationCheckoutResult> {
  const form = new FormData()
  form.append('plan', plan)
  if (useWallet) form.append('useWallet', 'true')
  if (pageId !== undefined) form.append('pageId', String(pageId))
  appendIdPhotos(form, photos)
  return resultIn(await server.form(API_ENDPOINTS.users.verificationCheckout, form)) ?? {}
}

/** For a review that has been paid already, or needs no payment. */
export async function sendIdPapers(photos: IdPhotos): Promise<void> {
  const form = new FormData()
  appendIdPhotos(form, photos)
  await server.form(API_ENDPOINTS.users.verification, form)
}

function appendIdPhotos(form: FormData, photos: IdPhotos): void {
  for (const side of ID_SIDES) {
    const photo = photos[side]
    if (!photo) continue
    const file = { uri: photo.address, type: photo.mimeType, name: `${side}.jpg` }
    appendFile(form, `national_id_${side}`, file)
  }
}
