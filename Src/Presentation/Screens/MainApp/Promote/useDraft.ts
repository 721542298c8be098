import { useEffect, useEffectEvent, useState } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { onAppState } from '@/Platform/frame/appState'
import { isSamePlan, unpaidCampaignOf } from '@/Services/Ads/campaignLists'
import { useAdCampaigns } from '@/Services/Ads/campaignStore'
import type { Order } from '@/Services/Ads/launch'
import { withinLimits } from '@/Services/Ads/promotion'

/**
 * Whether a form holds more than is kept, as a draft or as what runs. It is saved when the app or the
 * session may end: a phone with little memory ends the app while somebody looks up a link elsewhere.
 */
export function useDraft({ plan, live, post, config }: Order, save: () => void): boolean {
  const draft = unpaidCampaignOf(post, useAdCampaigns())
  const draftOf = draft?.updatedAt
  const [own, setOwn] = useState({ kept: plan, draftOf })
  const stored = draft ?? live
  // It was saved from here, or a payment for it has begun, whose record must stay.
  if (stored && draftOf !== own.draftOf && isSamePlan(plan, stored)) setOwn({ kept: plan, draftOf })
  const isChanged = !isSamePlan(plan, withinLimits(own.kept, config.limits, live))

  const keep = useEffectEvent(() => {
    // Another form of the same post, above this one, may have saved a newer draft.
    const isOwnDraft = !draft || draftOf === own.draftOf
    if (isChanged && isOwnDraft) save()
  })
  useEffect(() => onAppState((state) => state === 'background' && keep()), [])
  useEffect(() => onSignOut('keep', () => keep()), [])
  return isChanged
}
