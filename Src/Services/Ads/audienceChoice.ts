import {
  type AudienceMode,
  findSavedAudience,
  inferAudienceMode,
  type SavedAudience,
} from './audiences'
import type { AdTargeting } from './campaign'
import { GLOBAL, isGlobal, RADIUS_KM, USUAL_RADIUS_KM } from './targeting'

/** The audience of a promotion in the making, and where it came from. */
export interface AudienceChoice {
  mode: AudienceMode
  /** Of the saved audience that was taken over. */
  savedId?: string
  targeting: AdTargeting
}

export const choiceOf = (targeting: AdTargeting): AudienceChoice => ({
  mode: inferAudienceMode(targeting),
  savedId: findSavedAudience(targeting)?.id,
  targeting,
})

const withoutName = ({ audienceName: _, ...targeting }: AdTargeting): AdTargeting => targeting

export const chooseMode = (
  { targeting }: AudienceChoice,
  mode: 'advantage' | 'manual',
): AudienceChoice => ({
  mode,
  targeting: { ...withoutName(targeting), advantagePlus: mode === 'advantage' },
})

/** Another place or other interests: whoever chooses them chooses the audience. */
export const chooseManually = (
  { targeting }: AudienceChoice,
  fields: Partial<AdTargeting>,
): AudienceChoice => ({ mode: 'manual', targeting: { ...withoutName(targeting), ...fields } })

/** From everywhere to a place, the usual radius comes back. */
export const radiusOf = (targeting: AdTargeting): number =>
  isGlobal(targeting) ? USUAL_RADIUS_KM : targeting.radiusKm

export const everywhere = { locationName: GLOBAL, radiusKm: RADIUS_KM.most }

export const applySavedAudience = ({ id, name, targeting }: SavedAudience): AudienceChoice => ({
  mode: 'saved',
  savedId: id,
  targeting: { ...targeting, audienceName: targeting.audienceName ?? name },
})
