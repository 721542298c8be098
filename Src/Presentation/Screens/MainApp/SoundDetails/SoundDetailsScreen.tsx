import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useRouteParams } from '@/Core/Navigation/routes'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { ClaimSheet } from './ClaimSheet'
import { SoundCard } from './SoundCard'
import { SoundPost } from './SoundPost'
import { useSound } from './useSound'

type PostPair = [FeedItem, FeedItem?]

/** A sound with its owner and the videos that use it. */
export function SoundDetailsScreen() {
  const { t } = useTranslation()
  const { id, sound, usageCount, posts } = useSound(useRouteParams<'MusicDetailsScreen'>() ?? {})
  const [isReporting, setReporting] = useState(false)
  const openReport = () => setReporting(true)
  return (
    <ScreenFrame
      name="MusicDetailsScreen"
      background="cards"
      title={t('sounds.title')}
      end={
        <RoundButton
          icon="ellipsis-horizontal"
          label={t('postCard.more')}
          size={48}
          onPress={openReport}
        />
      }
    >
      <PagedList<PostPair>
        testID="sound-uses"
        list={{
          ...posts,
          rows: toPairs(posts.rows),
          keyOf: ([post]) => getFeedItemStableKey(post),
        }}
        texts={{ none: t('sounds.noUsers'), failed: t('sounds.notRenewed') }}
        header={
          <>
            <SoundCard sound={sound} usageCount={usageCount} onReport={openReport} />
            <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.heading}>
              {t('sounds.users')}
            </CommonTypography>
          </>
        }
        renderItem={([post, second]) => (
          <View style={styles.pair}>
            <SoundPost post={post} />
            {second ? <SoundPost post={second} /> : <View style={styles.gap} />}
          </View>
        )}
        bottomSpace={24}
      />
      <ClaimSheet soundId={id} visible={isReporting} onClose={() => setReporting(false)} />
    </ScreenFrame>
  )
}

const toPairs = (posts: FeedItem[]): PostPair[] =>
  posts.flatMap((post, i) => (i % 2 ? [] : [[post, posts[i + 1]] as PostPair]))

const styles = StyleSheet.create({
  heading: { paddingHorizontal: 16, paddingTop: 20, paddingBottom: 10 },
  pair: { flexDirection: 'row', gap: 10, paddingHorizontal: 16, paddingBottom: 10 },
  gap: { flex: 1 },
})
