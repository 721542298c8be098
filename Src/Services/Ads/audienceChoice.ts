import {
  type AudienceMode,
  findSavedAudience,
  inferAudienceMode,
  type SavedAudience,
} from './audiences'
import type { AdTargeting } from './campaign'
import { DEFAULT_RADIUS_KM, GLOBAL, isGlobal, RADIUS_LIMITS_KM } from './targeting'

/** The audience chosen in the promotion form, and how it was chosen. */
export interface AudienceChoice {
  mode: AudienceMode
  /** The id of the saved audience that was chosen. */
  savedAudienceId?: string
  targeting: AdTargeting
}

export const choiceOf = (targeting: AdTargeting): AudienceChoice => ({
  mode: inferAudienceMode(targeting),
  savedAudienceId: findSavedAudience(targeting)?.id,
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

/** Changes fields such as the place. The audience then counts as chosen manually. */
export const chooseManually = (
  { targeting }: AudienceChoice,
  fields: Partial<AdTargeting>,
): AudienceChoice => ({ mode: 'manual', targeting: { ...withoutName(targeting), ...fields } })

/** The radius for choosing a place; the default one if the audience was worldwide before. */
export const radiusOf = (targeting: AdTargeting): number =>
  isGlobal(targeting) ? DEFAULT_RADIUS_KM : targeting.radiusKm

export const everywhere = { locationName: GLOBAL, radiusKm: RADIUS_LIMITS_KM.max }

export const applySavedAudience = ({ id, name, targeting }: SavedAudience): AudienceChoice => ({
  mode: 'saved',
  savedAudienceId: id,
  targeting: { ...targeting, audienceName: targeting.audienceName ?? name },
})
