import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { FormScroll, hideKeyboard } from '@/Platform/touch/keyboard'
import { Card } from '@/Presentation/Components/Cards/Card'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { ToggleRow } from '@/Presentation/Components/Rows/SettingsRows'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useBalance } from '@/Presentation/Wallet/useBalance'
import { type AudienceChoice, choiceOf } from '@/Services/Ads/audienceChoice'
import { uniqueAudienceName } from '@/Services/Ads/audiences'
import type { AdCampaign, AdPlan } from '@/Services/Ads/campaign'
import { findLiveCampaign, hasCampaignId, isOver, isSamePlan } from '@/Services/Ads/campaignLists'
import { saveAdCampaignDraft, useAdCampaigns } from '@/Services/Ads/campaignStore'
import { today } from '@/Services/Ads/days'
import { amountDue, buildCampaign } from '@/Services/Ads/launch'
import { isValidLink, normalizeLink } from '@/Services/Ads/link'
import { AD_CTA_OPTIONS } from '@/Services/Ads/options'
import {
  clampToLimits,
  isPublicPost,
  newLocalId,
  type Promotion,
  pickPlanFields,
} from '@/Services/Ads/promotion'
import { sanitizeTargeting } from '@/Services/Ads/targeting'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { AudienceSection } from './Audience/AudienceSection'
import { Footer } from './Footer'
import type { LoadedPromotion } from './loadPromotion'
import { PaymentReview } from './PaymentReview'
import { BudgetSections } from './Sections/BudgetSections'
import { ButtonSection } from './Sections/ButtonSection'
import { GoalSection } from './Sections/GoalSection'
import { HelpSection } from './Sections/HelpSection'
import { PlacementsSection } from './Sections/PlacementsSection'
import { PostSection } from './Sections/PostSection'
import { useDraft } from './useDraft'

interface PromotionFormProps extends LoadedPromotion {
  /** The button at the end of the header. */
  end: ReactNode
  /** Reloads the post, the prices and the campaigns. */
  onOutdated(): Promise<void>
}

/** The form for a promotion: its goal, button, audience, placements, budget and dates. */
export function PromotionForm(props: PromotionFormProps) {
  const { post, config, end, onOutdated, ...initial } = props
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const promotion = useCurrentPromotion(initial.promotion, post)
  const { live } = promotion
  const pageId = pageIdOf(post.userDetails)
  const payerName = pageId && post.userDetails.name
  const balance = useBalance(pageId)
  const [planInput, setPlanInput] = useState(promotion.plan)
  const [link, setLink] = useState(promotion.plan.ctaUrl ?? '')
  const [audience, setAudience] = useState(() => choiceOf(promotion.plan.targeting))
  const [isReviewing, setReviewing] = useState(false)
  const changePlan = (fields: Partial<AdPlan>) => setPlanInput((plan) => ({ ...plan, ...fields }))
  useEditedAudience(setAudience)

  const { requiresUrl } = AD_CTA_OPTIONS[planInput.cta]
  const ctaUrl = (requiresUrl && normalizeLink(link)) || undefined
  /** The plan to save and pay for: the person's input, fitted into the server's limits. */
  const buildPlan = () =>
    clampToLimits(
      { ...planInput, ctaUrl, targeting: sanitizeTargeting(audience.targeting) },
      config.limits,
      live,
    )
  const plan = buildPlan()
  const save = () =>
    saveAdCampaignDraft(buildCampaign({ ...promotion, post, plan: buildPlan() }, config, 'draft'))
  useOnPlanChange(live, (updated) => {
    // The live plan has changed, as on another phone: show it in the form, or saving would undo
    // what was paid for there. Keep a plan that costs extra: it still has to be paid.
    if (amountDue({ plan, config, live: updated }) > 0 || isSamePlan(plan, updated)) return
    setPlanInput(pickPlanFields(updated))
    setLink(updated.ctaUrl ?? '')
    setAudience(choiceOf(updated.targeting))
  })
  const { isChanged, discard } = useDraft({ ...promotion, plan, post, config }, save)
  const leave = useConfirmClose(
    isChanged && {
      title: t('promote.leaveTitle'),
      message: t('promote.leave'),
      button: t('promote.leaveYes'),
    },
    discard,
  )

  const review = useSubmit({
    validate: () => ({
      link: Boolean(requiresUrl && !isValidLink(ctaUrl ?? '')) && t('promote.problems.link'),
    }),
    async send() {
      if (!isPublicPost(post)) throw new Error(t('promote.problems.notOpen'))
      hideKeyboard()
      // The chosen start may have passed while the form was open.
      const { startDate, endDate } = buildPlan()
      changePlan({ startDate, endDate })
      setReviewing(true)
    },
    failureTitle: t('promote.title'),
  })

  return (
    <ScreenFrame
      name="PromotePostScreen"
      background="cards"
      title={t('promote.title')}
      onBack={leave}
      end={end}
    >
      <FormScroll
        showsVerticalScrollIndicator={false}
        keyboardDismissMode="on-drag"
        contentContainerStyle={styles.form}
      >
        <PostSection post={post} cta={plan.cta} ctaUrl={ctaUrl} placements={planInput.placements} />
        <GoalSection goal={plan.goal} onChoose={(goal) => changePlan({ goal })} />
        <ButtonSection
          cta={plan.cta}
          onChoose={(cta) => changePlan({ cta })}
          link={link}
          onLink={setLink}
          linkFieldState={review.field('link')}
        />
        <AudienceSection
          choice={audience}
          onChange={setAudience}
          onOpenEditor={(mode) => {
            const { targeting, savedAudienceId } = audience
            const name = mode === 'create' && uniqueAudienceName(`Audience-${today().slice(0, 10)}`)
            navigation.navigate('AudienceEditorScreen', {
              mode,
              savedAudienceId: mode === 'saved' ? savedAudienceId : undefined,
              initialTargeting: {
                ...targeting,
                ...(name && { audienceName: name }),
                // Off for a manual audience: with it on, the editor would make the audience
                // automatic.
                advantagePlus: mode !== 'manual' && targeting.advantagePlus,
              },
            })
          }}
        />
        <PlacementsSection
          placements={planInput.placements}
          onChange={(placements) => changePlan({ placements })}
        />
        <BudgetSections
          plan={plan}
          config={config}
          live={live}
          payer={{ name: payerName, balance }}
          onChange={changePlan}
        />
        <CreativeSection
          isOn={audience.targeting.advantagePlus}
          onChange={(advantagePlus) =>
            setAudience((prev) => ({ ...prev, targeting: { ...prev.targeting, advantagePlus } }))
          }
        />
        <HelpSection />
      </FormScroll>
      <Footer
        isUpdate={live?.status === 'running'}
        payerName={payerName}
        onSave={() => {
          save()
          void showAlert(t('promote.savedTitle'), t('promote.saved'))
        }}
        onLaunch={review.press}
      />
      <PaymentReview
        visible={isReviewing}
        onClose={() => setReviewing(false)}
        order={{ ...promotion, plan, post, config }}
        balance={balance}
        onOutdated={onOutdated}
      />
    </ScreenFrame>
  )
}

/**
 * Keeps the promotion up to date: it may be paid for here, or ended in the ad manager on top of
 * this screen. After it has ended, the form is for a new campaign with a new id.
 */
function useCurrentPromotion({ id: initialId, plan }: Promotion, post: FeedItem): Promotion {
  const campaigns = useAdCampaigns()
  const [id, setId] = useState(initialId)
  const live = findLiveCampaign(post, campaigns)
  if (live) return { id: live.id, plan, live }
  if (campaigns.some((campaign) => isOver(campaign) && hasCampaignId(id)(campaign)))
    setId(newLocalId('ad'))
  return { id, plan }
}

/** Calls `onChange` each time a live campaign appears or its plan changes. */
function useOnPlanChange(live: AdCampaign | undefined, onChange: (live: AdCampaign) => void): void {
  const [previous, setPrevious] = useState(live)
  if (live === previous) return
  setPrevious(live)
  if (live && !(previous && isSamePlan(live, previous))) onChange(live)
}

/** Passes on each audience that the editor returns, once. */
function useEditedAudience(onEdited: (choice: AudienceChoice) => void): void {
  const { audienceEditResult: result } = useRouteParams<'PromotePostScreen'>() ?? {}
  const [appliedKey, setAppliedKey] = useState(result?.key)
  if (!result || result.key === appliedKey) return
  setAppliedKey(result.key)
  onEdited({
    mode: result.mode,
    savedAudienceId: result.savedAudienceId,
    targeting: sanitizeTargeting(result.targeting),
  })
}

/** Whether the ad may be presented differently from the post, for better results. */
function CreativeSection({ isOn, onChange }: { isOn: boolean; onChange(isOn: boolean): void }) {
  const { t } = useTranslation()
  return (
    <Card title={t('promote.details.title')}>
      <View style={styles.creative}>
        <ToggleRow
          icon="color-wand-outline"
          title={t('promote.details.creative')}
          text={t('promote.details.creativeText')}
          value={isOn}
          onChange={onChange}
        />
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({
  form: { gap: 12, padding: 16 },
  // Cancels the card's padding: the row has its own.
  creative: { marginHorizontal: -16 },
})
