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
import { pageOf } from '@/Services/Posts/reading/postAuthor'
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
  const wanted = useRouteParams<'AdCampaignDetailsScreen'>() ?? {}
  const campaign = findCampaign(campaigns.value ?? [], wanted)
  // Open the ad manager as the campaign's page: otherwise it does not list the campaign.
  const page = campaign?.postSnapshot && pageOf(campaign.postSnapshot.userDetails)
  const side = page ? { actsAs: Number(page) } : undefined
  const toManager = () => navigation.navigate('AdManagerScreen', side, { pop: true })
  return (
    <ScreenFrame
      name="AdCampaignDetailsScreen"
      ground="cards"
      title={t('campaigns.details.title')}
      end={
        <RoundButton
          icon="megaphone-outline"
          label={t('campaigns.title')}
          size={48}
          onPress={toManager}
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
        {(known) => <Details campaign={known} onManager={toManager} />}
      </Loaded>
    </ScreenFrame>
  )
}

function Details({ campaign, onManager }: { campaign: AdCampaign; onManager(): void }) {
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
          onPress={onManager}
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
