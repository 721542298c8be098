import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { onAppState } from '@/Platform/frame/appState'
import { findUnpaidCampaign, isSamePlan } from '@/Services/Ads/campaignLists'
import { useAdCampaigns } from '@/Services/Ads/campaignStore'
import type { Order } from '@/Services/Ads/launch'
import { clampToLimits } from '@/Services/Ads/promotion'

/**
 * Saves the form's changes when the form unmounts, when the server ends the session, and when the
 * app goes to the background, where Android may kill it. `isChanged`: the form has changes that
 * neither the draft nor the live campaign contains. `discard`: drops them.
 */
export function useDraft({ plan, live, post, config }: Order, save: () => void) {
  const draft = findUnpaidCampaign(post, useAdCampaigns())
  const draftSavedAt = draft?.updatedAt
  const [baseline, setBaseline] = useState({ plan, draftSavedAt, live })
  const hasLivePlanChanged = live && !(baseline.live && isSamePlan(live, baseline.live))
  const newlyStoredPlans = [
    // The draft was saved, or paid and thereby removed: if the stored plan equals the form's,
    // nothing is unsaved.
    draftSavedAt !== baseline.draftSavedAt && (draft ?? live),
    // The live campaign has changed: if its plan equals the form's, nothing is unsaved.
    hasLivePlanChanged && live,
  ]
  if (newlyStoredPlans.some((stored) => stored && isSamePlan(plan, stored))) {
    setBaseline({ plan, draftSavedAt, live })
  }
  const isChanged = !isSamePlan(plan, clampToLimits(baseline.plan, config.limits, live))

  const isDiscarded = useRef(false)
  const saveChanges = useEffectEvent(() => {
    // Do not overwrite a newer draft: a second form for the same post may have saved one.
    const isDraftUnchanged = !draft || draftSavedAt === baseline.draftSavedAt
    if (isChanged && isDraftUnchanged && !isDiscarded.current) save()
  })
  useEffect(() => onAppState((state) => state === 'background' && saveChanges()), [])
  useEffect(() => onSignOut('keep', () => saveChanges()), [])
  useEffect(() => {
    const session = sessionNumber()
    return () => {
      if (session === sessionNumber()) saveChanges()
    }
  }, [])
  const discard = () => {
    isDiscarded.current = true
  }
  return { isChanged, discard }
}
