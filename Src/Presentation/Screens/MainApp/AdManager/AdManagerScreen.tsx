import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { List } from '@/Platform/lists/List'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Tabs } from '@/Presentation/Components/Choices/Tabs'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { inDigits } from '@/Presentation/Translations/numbers'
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

/** All promotions of the person and the page that they act as, by how they stand. */
export function AdManagerScreen() {
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { bottom } = useSafeAreaInsets()
  const actor = useActor()
  const [tab, setTab] = useState<AdStatus>('running')
  const { all, isLoading, isRefreshing, problem, refresh } = useCampaigns()
  const visible = filterCampaignsForActingIdentity(all, actor)
  const buckets = getAdCampaignStatusBuckets(visible)
  // Nobody can tell yet that there is none.
  const isUnknown = !all.length && (isLoading || problem !== undefined)

  return (
    <ScreenFrame
      name="AdManagerScreen"
      ground="cards"
      title={t('campaigns.title')}
      end={
        <RoundButton
          icon="add"
          label={t('campaigns.add')}
          size={48}
          onPress={() => navigation.push('PromotePostScreen')}
        />
      }
    >
      {isUnknown ? (
        problem ? (
          <LoadNotice title={t('campaigns.notLoaded')} problem={problem} onRetry={refresh} />
        ) : (
          <Spinner />
        )
      ) : (
        <List
          testID="campaigns"
          data={buckets[tab]}
          keyOf={keyOf}
          renderItem={renderCampaign}
          bottomSpace={bottom + 24}
          refreshing={isRefreshing}
          onRefresh={refresh}
          header={
            <View style={styles.head}>
              {problem && <RetryLine text={t('campaigns.notLoaded')} onRetry={refresh} />}
              <View style={styles.overview}>
                <Overview campaigns={visible} pageName={actor.page?.name} />
              </View>
              <Tabs
                label={t('campaigns.title')}
                tabs={TABS.map((key) => ({
                  key,
                  label: t(`campaigns.tabs.${key}`),
                  count: inDigits(buckets[key].length, language),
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
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  head: { marginBottom: 12 },
  overview: { padding: 16, paddingBottom: 8 },
})
