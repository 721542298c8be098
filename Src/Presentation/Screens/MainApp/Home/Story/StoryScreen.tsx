import { useIsFocused } from '@react-navigation/native'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useClose, useRouteParams } from '@/Core/Navigation/routes'
import type { Id } from '@/Core/types'
import { StatusBar } from '@/Platform/look/StatusBar'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { findStoryGroup } from '@/Services/Stories/findStoryGroup'
import { type StoryGroup, type StoryViewer, watchableStories } from '@/Services/Stories/story'
import { storyRouteCache } from '@/Services/Stories/storyRouteCache'
import { StoryComponent } from './StoryComponent'

export function StoryScreen() {
  const params = useRouteParams<'StoryViewScreen'>()
  const viewer = useActor()
  const rowParams = params && 'storyRow' in params ? params : undefined
  const [groups] = useState(() => storyRouteCache.get(rowParams?.storyRow) ?? [])
  useHideTabBarOnFocus()
  // May be called twice, when the last story ends just as the person presses "close".
  const close = useClose()
  return (
    <View testID="StoryViewScreen" style={styles.screen}>
      {useIsFocused() && <StatusBar icons="light" />}
      {params && 'storyId' in params ? (
        <StoryById storyId={params.storyId} viewer={viewer} onClose={close} />
      ) : (
        <StoryComponent
          storyGroups={groups}
          initialGroupIndex={rowParams?.initialGroupIndex ?? 0}
          viewer={viewer}
          onFinishStory={close}
        />
      )}
    </View>
  )
}

interface StoryByIdProps {
  storyId: Id
  viewer: StoryViewer
  onClose(): void
}

/** Opens a story by its id, after searching for it in the stories that the person may see. */
function StoryById({ storyId, viewer, onClose }: StoryByIdProps) {
  const palette = useDravikTheme()
  const { top } = useSafeAreaInsets()
  const { t } = useTranslation()
  const hasStoryId = ({ id }: { id: string }) => id === String(storyId)
  const groupRecord = useRecord<StoryGroup>(String(storyId), {
    load: async () => (await findStoryGroup(({ stories }) => stories.some(hasStoryId))) ?? null,
  })
  return (
    <Loaded
      record={groupRecord}
      texts={{
        failed: t('stories.notLoaded'),
        none: t('stories.gone'),
        whyNone: t('stories.whyGone'),
      }}
      wrapNotice={(notice) => (
        <View style={[styles.screen, { paddingTop: top + 8, backgroundColor: palette.base_100 }]}>
          <RoundButton icon="close" label={t('stories.close')} size={48} onPress={onClose} />
          {notice}
        </View>
      )}
    >
      {(group) => (
        <StoryComponent
          storyGroups={[group]}
          initialGroupIndex={0}
          initialStoryIndex={Math.max(0, watchableStories(group).findIndex(hasStoryId))}
          viewer={viewer}
          onFinishStory={onClose}
        />
      )}
    </Loaded>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1 } })
