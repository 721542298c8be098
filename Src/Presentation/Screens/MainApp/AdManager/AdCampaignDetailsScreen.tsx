import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { findCampaign } from '@/Services/Ads/campaignLists'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import { AudienceCard, HealthCard, HeroCard, SummaryCard } from './Details/cards'
import { FunnelCard, KeyFigures } from './Details/figures'
import { PlacementsCard } from './Details/PlacementsCard'
import { TrendCard } from './Details/TrendCard'
import { useCampaigns } from './useCampaigns'

/** The results of one ad campaign. */
export function AdCampaignDetailsScreen() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const campaigns = useCampaigns()
  const params = useRouteParams<'AdCampaignDetailsScreen'>() ?? {}
  const campaign = findCampaign(campaigns.value ?? [], params)
  // Open the ad manager as the campaign's page: otherwise it does not list the campaign.
  const pageId = campaign?.postSnapshot && pageIdOf(campaign.postSnapshot.userDetails)
  const managerParams = pageId ? { actsAs: Number(pageId) } : undefined
  const openManager = () => navigation.navigate('AdManagerScreen', managerParams, { pop: true })
  return (
    <ScreenFrame
      name="AdCampaignDetailsScreen"
      background="cards"
      title={t('campaigns.details.title')}
      end={
        <RoundButton
          icon="megaphone-outline"
          label={t('campaigns.title')}
          size={48}
          onPress={openManager}
        />
      }
    >
      <Loaded
        record={{ ...campaigns, value: campaign, isMissing: !campaigns.isLoading }}
        texts={{
          failed: t('campaigns.notLoaded'),
          none: t('campaigns.details.goneTitle'),
          whyNone: t('campaigns.details.gone'),
          icon: 'alert-circle-outline',
        }}
      >
        {(loadedCampaign) => <Details campaign={loadedCampaign} onOpenManager={openManager} />}
      </Loaded>
    </ScreenFrame>
  )
}

function Details({ campaign, onOpenManager }: { campaign: AdCampaign; onOpenManager(): void }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { bottom } = useSafeAreaInsets()
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.page, { paddingBottom: bottom + 16 }]}
    >
      <HeroCard campaign={campaign} />
      <KeyFigures campaign={campaign} />
      <HealthCard campaign={campaign} />
      <FunnelCard campaign={campaign} />
      <PlacementsCard campaign={campaign} />
      <TrendCard campaign={campaign} />
      <SummaryCard campaign={campaign} />
      <AudienceCard campaign={campaign} />
      <View style={styles.buttons}>
        <CommonButton
          variant="outline"
          label={t('campaigns.details.edit')}
          onPress={() => navigation.push('PromotePostScreen', { postId: campaign.postId })}
          buttonStyle={styles.button}
        />
        <CommonButton
          label={t('campaigns.details.manager')}
          onPress={onOpenManager}
          buttonStyle={styles.button}
        />
      </View>
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  page: { gap: 12, padding: 16 },
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1, paddingHorizontal: 8 },
})
