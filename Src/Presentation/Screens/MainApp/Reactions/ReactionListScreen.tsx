import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { openAuthor } from '@/Presentation/Post/Engagement/openAuthor'
import { reactionKind } from '@/Presentation/Post/Engagement/reactionKinds'
import { type ReactorTab, ReactorTabs } from '@/Presentation/Post/Reactions/ReactorTabs'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { FriendButton } from '@/Presentation/Relations/RelationButtons'
import { useRemoveBlocked } from '@/Presentation/Relations/useRemoveBlocked'
import { shortCount } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { normalizeReactionCounts, normalizeReactionType } from '@/Services/Posts/reading/reactions'
import { cachedPostLikes, fetchPostLikes, type PostReactor } from '@/Services/Relations/reactors'

const reactionTypeOf = (tab: ReactorTab) => (tab === 'ALL' ? undefined : tab)

/** The people who reacted to a post, with a tab for each kind of reaction. */
export function ReactionListScreen() {
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { postId, reaction_counts, initialReactionType } =
    useRouteParams<'ReactionListScreen'>() ?? {}
  const [tab, setTab] = useState<ReactorTab>(
    () => normalizeReactionType(initialReactionType) ?? 'ALL',
  )
  const counts = normalizeReactionCounts(reaction_counts, 0)
  const countText = (reactorTab: ReactorTab) => {
    const matching = counts.filter(({ type }) => reactorTab === 'ALL' || type === reactorTab)
    const count = matching.reduce((sum, entry) => sum + entry.count, 0)
    return count > 0 ? shortCount(count, language) : ''
  }
  const list = usePagedList<PostReactor>(postId ? `${postId} ${tab}` : null, {
    keyOf: ({ key }) => key,
    async load() {
      const rows = await fetchPostLikes(String(postId), reactionTypeOf(tab))
      return { rows, hasMore: false }
    },
    getCached: () => cachedPostLikes(String(postId), reactionTypeOf(tab)),
  })
  useRemoveBlocked(list, ({ userId }) => userId)
  return (
    <ScreenFrame
      name="ReactionListScreen"
      title={t('reactions.who')}
      end={
        <RoundButton
          icon="search"
          label={t('reactions.search')}
          size={48}
          onPress={() => {
            if (!requireSignIn()) return
            navigation.navigate(
              'MainApp',
              { screen: 'FeedStack', params: { screen: 'FeedSearchScreen', initial: false } },
              { pop: true },
            )
          }}
        />
      }
    >
      <ReactorTabs selected={tab} onSelect={setTab} countOf={countText} />
      <PagedList
        // A new list starts at the top.
        key={tab}
        testID="reactor-list"
        list={list}
        texts={{
          none:
            tab === 'ALL'
              ? t('reactions.none')
              : t('reactions.noneOf', { kind: t(`reactions.${tab}`).toLowerCase() }),
          failed: t('reactions.notLoaded'),
        }}
        emptyIcon={
          tab === 'ALL' ? undefined : (
            <Picture source={reactionKind(tab).icon} fit="contain" style={styles.none} />
          )
        }
        renderItem={(reactor) => <ReactorRow reactor={reactor} />}
      />
    </ScreenFrame>
  )
}

function ReactorRow({ reactor }: { reactor: PostReactor }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const ownUserId = useActor().userId
  const { userId, pageId, name, image, isVerified, kind, relation, refusesFriendRequests } = reactor
  const openProfile = () =>
    openAuthor(navigation, { name, image, is_verified: isVerified, userId, pageId })
  return (
    <PersonRow
      name={name || t('postCard.unknownUser')}
      image={image}
      isVerified={isVerified}
      pictureBadge={
        <Picture source={reactionKind(kind).icon} fit="contain" style={styles.reactionBadge} />
      }
      onPress={openProfile}
      end={
        userId && userId !== ownUserId ? (
          <FriendButton
            who={{ userId }}
            initialRelation={relation}
            refusesFriendRequests={refusesFriendRequests}
            isOutline
            requestedLabel={t('reactions.cancelRequest')}
          />
        ) : (
          (userId || pageId) && (
            <SmallButton label={t('reactions.viewProfile')} isOutline onPress={openProfile} />
          )
        )
      }
    />
  )
}

const styles = StyleSheet.create({
  none: { width: 72, height: 72, opacity: 0.5 },
  reactionBadge: { position: 'absolute', right: -4, bottom: -2, width: 20, height: 20 },
})
