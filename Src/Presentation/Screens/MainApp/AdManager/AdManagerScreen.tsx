import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { List } from '@/Platform/lists/List'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Tabs } from '@/Presentation/Components/Choices/Tabs'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdCampaign, AdStatus } from '@/Services/Ads/campaign'
import { getAdCampaignStatusBuckets } from '@/Services/Ads/campaignLists'
import { CampaignCard } from './CampaignCard'
import { filterCampaignsForActingIdentity } from './managerRules'
import { Overview } from './Overview'
import { useCampaigns } from './useCampaigns'

const TABS: readonly AdStatus[] = [
  'pending_payment',
  'running',
  'paused',
  'stopped',
  'completed',
  'draft',
]

const keyOf = ({ status, id }: AdCampaign) => `${status} ${id}`
const renderCampaign = (campaign: AdCampaign) => <CampaignCard campaign={campaign} />

/** The ad campaigns of the person and of the page that they act as, by status. */
export function AdManagerScreen() {
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { bottom } = useSafeAreaInsets()
  const actor = useActor()
  const [tab, setTab] = useState<AdStatus>('running')
  const campaigns = useCampaigns()
  const visible = filterCampaignsForActingIdentity(campaigns.value ?? [], actor)
  const campaignsByStatus = getAdCampaignStatusBuckets(visible)

  return (
    <ScreenFrame
      name="AdManagerScreen"
      background="cards"
      title={t('campaigns.title')}
      end={
        actor.rights.full_access && (
          <RoundButton
            icon="add"
            label={t('campaigns.add')}
            size={48}
            onPress={() => navigation.push('PromotePostScreen')}
          />
        )
      }
    >
      <Loaded record={campaigns} texts={{ failed: t('campaigns.notLoaded') }}>
        {() => (
          <List
            testID="campaigns"
            data={campaignsByStatus[tab]}
            keyOf={keyOf}
            renderItem={renderCampaign}
            bottomSpace={bottom + 24}
            refreshing={campaigns.isRefreshing}
            onRefresh={campaigns.refresh}
            header={
              <View style={styles.head}>
                <View style={styles.overview}>
                  <Overview campaigns={visible} pageName={actor.page?.name} />
                </View>
                <Tabs
                  label={t('campaigns.title')}
                  tabs={TABS.map((key) => ({
                    key,
                    label: t(`campaigns.tabs.${key}`),
                    count: formatDigits(campaignsByStatus[key].length, language),
                  }))}
                  selected={tab}
                  onSelect={setTab}
                />
              </View>
            }
            empty={
              <LoadNotice
                icon="megaphone-outline"
                title={t(`campaigns.none.${tab}`)}
                message={t('campaigns.whyNone')}
              />
            }
          />
        )}
      </Loaded>
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  head: { marginBottom: 12 },
  overview: { padding: 16, paddingBottom: 8 },
})
