import { useDeferredValue, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SearchField } from '@/Presentation/Components/Form/SearchField'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useCloseOnBack } from '@/Presentation/Hooks/useCloseOnBack'
import { useNow } from '@/Presentation/Hooks/useNow'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { isOutdated } from '@/Presentation/Loading/pagedRows'
import { useReservedSpace } from '@/Presentation/Loading/useReservedSpace'
import { useInboxChats } from '@/Presentation/Messages/announceMessage'
import {
  PresenceSubscription,
  useIsRealtimeLost,
  useLivePresence,
} from '@/Presentation/Messages/useMessages'
import { PermissionGate } from '@/Presentation/Profile/PermissionGate'
import { useTranslation } from '@/Presentation/Translations/translator'
import { markConversationRead } from '@/Services/Messages/conversations'
import { presenceOf } from '@/Services/Messages/presence'
import { ConversationRow } from './ConversationRow'
import { ActiveStrip, RequestsCard } from './InboxHeader'
import { activeRows } from './inboxRows'
import { useInbox } from './useInbox'
import { useSearchedInbox } from './useSearchedInbox'

const MAX_WATCHED = 20

/** The chats of the person, or of the page that they act as. */
export function MessageScreen() {
  const { t } = useTranslation()
  return (
    <PermissionGate
      name="MessageScreen"
      title={t('messages.inbox')}
      permission="can_manage_messages"
    >
      <Inbox />
    </PermissionGate>
  )
}

function Inbox() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const presences = useLivePresence()
  const now = useNow()
  const isLost = useIsRealtimeLost()
  const [isSearching, setSearching] = useState(false)
  const [searchText, setSearchText] = useState('')
  const query = useDeferredValue(searchText).trim()
  const isFiltered = query !== ''
  const { page, list, requestedCount, blockedCount, isCountKnown } = useInbox(isFiltered)
  const searchedList = useSearchedInbox(list, query)
  useInboxChats(searchedList.rows)
  const closeSearch = () => {
    setSearching(false)
    setSearchText('')
  }
  useCloseOnBack(isSearching, closeSearch)

  const openChat = (conversationId: string) => {
    void markConversationRead(conversationId)
    navigation.navigate('MessageThreadScreen', { conversationId })
  }
  const active = isFiltered ? [] : activeRows(list.rows, presences, now)
  const hasActiveSpace = useReservedSpace('messages.hadActive', active.length > 0, true)
  const watchedIds = new Set(list.rows.slice(0, MAX_WATCHED).map(({ peerUserId }) => peerUserId))

  return (
    <ScreenFrame
      name="MessageScreen"
      title={t('messages.inbox')}
      subtitle={
        page
          ? t('messages.replyingAs', { name: page.name })
          : t(`messages.${isLost ? 'connectionLost' : 'inSync'}`)
      }
      end={
        <RoundButton
          icon="search"
          label={t('messages.search')}
          size={48}
          onPress={() => (isSearching ? closeSearch() : setSearching(true))}
        />
      }
    >
      {[...watchedIds].map((userId) => (
        <PresenceSubscription key={userId} userId={userId} />
      ))}
      {isSearching && (
        <SearchField
          autoFocus
          placeholder={t('messages.searchHint')}
          value={searchText}
          onChange={setSearchText}
          onClose={closeSearch}
          style={styles.search}
        />
      )}
      <PagedList
        testID="conversations"
        list={searchedList}
        texts={
          isFiltered
            ? {
                icon: 'search',
                none: t('messages.noneFound'),
                whyNone: t('messages.noneFoundHint'),
                failed: t('messages.notLoaded'),
              }
            : page
              ? {
                  icon: 'business-outline',
                  none: t('messages.noneOfPage'),
                  whyNone: t('messages.noneOfPageHint', { name: page.name }),
                  failed: t('messages.notLoaded'),
                }
              : {
                  icon: 'chatbubbles-outline',
                  none: t('messages.none'),
                  whyNone: t('messages.noneHint'),
                  failed: t('messages.notLoaded'),
                }
        }
        header={
          <>
            {!isFiltered && (!page || blockedCount > 0) && (
              <RequestsCard
                requestedCount={page ? 0 : requestedCount}
                blockedCount={blockedCount}
                isCountKnown={isCountKnown}
                onPress={() =>
                  navigation.navigate('MessageRequestsScreen', { initialTab: 'requested' })
                }
              />
            )}
            {hasActiveSpace && !isFiltered && (active.length > 0 || !isOutdated(list)) && (
              <ActiveStrip
                active={active}
                showsCount={list.pageCount > 0 || active.length > 0}
                onOpen={openChat}
              />
            )}
            <View style={styles.heading}>
              <CommonTypography role="heading" fontFamily="Bold">
                {t(isFiltered ? 'messages.results' : 'messages.recent')}
              </CommonTypography>
            </View>
          </>
        }
        renderItem={(conversation) => (
          <ConversationRow
            conversation={conversation}
            isOnline={presenceOf(conversation, presences, now).isOnline}
            now={now}
            onOpen={openChat}
          />
        )}
      />
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  search: { marginHorizontal: 16, marginTop: 12 },
  heading: { paddingHorizontal: 16, paddingTop: 18, paddingBottom: 4 },
})
