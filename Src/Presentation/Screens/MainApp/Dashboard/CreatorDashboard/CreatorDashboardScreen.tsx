import type { ComponentType } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { FormScroll } from '@/Platform/touch/keyboard'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { Tabs } from '@/Presentation/Components/Choices/Tabs'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'
import { PERIODS } from '@/Services/Creator/creatorPosts'
import { ContentTab } from './ContentTab'
import { EngagementTab } from './EngagementTab'
import { HomeTab } from './HomeTab'
import { InsightsTab } from './InsightsTab'
import { MonetizationTab } from './MonetizationTab'
import { type LoadedDashboard, TABS, useCreatorDashboard } from './useCreatorDashboard'

const TAB_VIEWS: Record<
  Exclude<LoadedDashboard['tab'], 'content'>,
  ComponentType<LoadedDashboard>
> = {
  home: HomeTab,
  insights: InsightsTab,
  engagement: EngagementTab,
  monetization: MonetizationTab,
}

/** Statistics and monetization of the posts of the person, or of the page that they act as. */
export function CreatorDashboardScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const { formatFullNumber } = useEarningsFormat()
  const dashboard = useCreatorDashboard()
  const { tab, openTab, dashboardData, figures, period, setPeriod, reload } = dashboard
  return (
    <ScreenFrame name="CreatorDashboardScreen" background="cards" title={t('creator.title')}>
      <View style={styles.period}>
        <ChoiceChips
          label={t('creator.period')}
          isSmall
          options={PERIODS.map((days) => ({
            value: days,
            text: t('creator.days', { days: formatFullNumber(days) }),
          }))}
          chosen={period}
          onChoose={setPeriod}
        />
      </View>
      <Tabs
        label={t('creator.parts')}
        tabs={TABS.map((key) => ({ key, label: t(`creator.tabs.${key}`) }))}
        selected={tab}
        onSelect={openTab}
      />
      <Loaded
        // The load state of all data, with the figures of the chosen period as the value.
        record={{ ...dashboardData, value: figures }}
        onRetry={reload}
        texts={{ failed: t('creator.notLoaded') }}
        placeholder={<Spinner text={t('creator.loading')} />}
      >
        {(loadedFigures) => <TabContent {...dashboard} figures={loadedFigures} />}
      </Loaded>
    </ScreenFrame>
  )
}

function TabContent(dashboard: LoadedDashboard) {
  const { bottom } = useSafeAreaInsets()
  const { tab, dashboardData, reload } = dashboard
  if (tab === 'content') return <ContentTab {...dashboard} />
  const TabView = TAB_VIEWS[tab]
  return (
    <FormScroll
      key={tab}
      refreshing={dashboardData.isRefreshing}
      onRefresh={reload}
      contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
    >
      <TabView {...dashboard} />
    </FormScroll>
  )
}

const styles = StyleSheet.create({
  period: { paddingHorizontal: 16, paddingTop: 12 },
  page: { gap: 12, padding: 16 },
})
