import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useState } from 'react'
import { View } from 'react-native'
import { useRouteParams } from '@/Core/Navigation/routes'
import { StatusBar } from '@/Platform/look/StatusBar'
import { onBack } from '@/Platform/touch/back'
import { ScreenErrorBoundary } from '@/Presentation/Components/Frame/ScreenErrorBoundary'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { CategoryChips } from './CategoryChips'
import { CommonHeader } from './CommonHeader'
import { PostListSection } from './PostListSection'
import { useCategoryTabs } from './useCategoryTabs'

/** The time of the last Back press on the feed, or 0. Each press reloads the feed from its top. */
function useBackPressedAt(): number {
  const [pressedAt, setPressedAt] = useState(0)
  useFocusEffect(
    useCallback(
      () =>
        onBack(() => {
          setPressedAt(Date.now())
          // Let the press have its usual effect, too.
          return false
        }),
      [],
    ),
  )
  return pressedAt
}

export function FeedScreen() {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const routeTrigger = useRouteParams<'FeedScreen'>()?.refreshTrigger ?? 0
  const backPressedAt = useBackPressedAt()
  const tabs = useCategoryTabs()
  const [selectedKey, setSelectedKey] = useState('all')
  const tab = tabs.find(({ key }) => key === selectedKey)
  if (!tab) setSelectedKey('all')

  return (
    <View
      testID="FeedScreen"
      style={{ flex: 1, backgroundColor: palette.dark ? palette.base_100 : palette.base_300 }}
    >
      <StatusBar icons={palette.dark ? 'light' : 'dark'} />
      <CommonHeader />
      <CategoryChips tabs={tabs} selected={selectedKey} onSelect={setSelectedKey} />
      <ScreenErrorBoundary fallbackLabel={t('feed.notLoaded')}>
        <PostListSection
          feedType={selectedKey}
          feedTypeMatchIds={tab?.matchIds}
          refreshTrigger={Math.max(routeTrigger, backPressedAt)}
        />
      </ScreenErrorBoundary>
    </View>
  )
}
