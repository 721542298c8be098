import { ScrollView, StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { useTypedSelector } from '@/Core/Store/store'
import { preloadPictures } from '@/Platform/photos/pictures'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isAllSeen, isByViewer, type StoryGroup, watchableStories } from '@/Services/Stories/story'
import { storyRouteCache } from '@/Services/Stories/storyRouteCache'
import { StorySkeleton } from './StorySkeleton'
import { PortraitStory, SingleStory } from './StoryTile'
import { usePendingStory, useStoryRow } from './useStoryRow'

/** The tile for adding a story, followed by a tile for each author with stories. */
export default function StoryRow() {
  const { t } = useTranslation()
  const { OrientationRS: rs } = useResponsiveSize()
  const navigation = useAppNavigation()
  const isCircle = useTypedSelector(({ user }) => user.storyStyle) === 'circle'
  const { groups, isLoading } = useStoryRow()
  const actor = useActor()
  if (isLoading) return <StorySkeleton isCircle={isCircle} />

  const Tile = isCircle ? SingleStory : PortraitStory
  const open = (initialGroupIndex: number) =>
    navigation.navigate('StoryViewScreen', {
      storyRow: storyRouteCache.put('feed', groups),
      initialGroupIndex,
    })
  return (
    <ScrollView
      horizontal
      testID="story-row"
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={[
        styles.row,
        { gap: rs(isCircle ? 10 : 8), paddingHorizontal: rs(16) },
      ]}
    >
      <OwnTile Tile={Tile} />
      {groups.map((group, i) => {
        const { key, author } = group
        // One's own stories never count as new.
        const isSeen = isAllSeen(group) || isByViewer(author, actor)
        const { picture, front, videoPreview: still, text, colour } = firstStoryOf(group)
        return (
          <View
            key={key}
            // Preload the first picture as soon as the finger is down.
            onTouchStart={() => void preloadPictures([picture || still, front].filter(Boolean))}
          >
            <Tile
              name={author.name}
              label={t(isSeen ? 'stories.open' : 'stories.openNew', { name: author.name })}
              image={author.image}
              storyMedia={still || picture || undefined}
              text={text}
              colour={colour || undefined}
              isVerified={author.isVerified}
              isSeen={isSeen}
              onPress={() => open(i)}
            />
          </View>
        )
      })}
    </ScrollView>
  )
}

/** Never undefined: `useStoryRow` leaves out groups without stories that can be watched. */
const firstStoryOf = (group: StoryGroup) =>
  watchableStories(group)[0] as StoryGroup['stories'][number]

function OwnTile({ Tile }: { Tile: typeof SingleStory }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { page, image } = useActor()
  const { isUploading, previewUri } = usePendingStory()
  const label = page ? page.name || t('stories.page') : t('stories.create')
  const name = isUploading ? t('stories.uploading') : label
  return (
    <Tile
      addButton={isUploading ? 'busy' : 'free'}
      name={name}
      label={isUploading ? name : t('stories.create')}
      image={image || undefined}
      storyMedia={previewUri}
      onPress={() => navigation.navigate('CreateStoryStack')}
    />
  )
}

const styles = StyleSheet.create({ row: { paddingVertical: 12 } })
