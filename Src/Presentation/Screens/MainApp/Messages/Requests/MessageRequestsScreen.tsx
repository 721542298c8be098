import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { ScreenFrame } from '@/Presentation/Components/ScreenFrame'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useReturn } from '@/Presentation/Loading/useReturn'
import { sortConversations } from '@/Presentation/Messages/messageTexts'
import { useConversations } from '@/Presentation/Messages/useMessages'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { loadMessageDirectory } from '@/Services/Messages/chatList'
import type { Conversation } from '@/Services/Messages/records'
import { RequestRow } from './RequestRow'

const PAGE = 20

type Tab = 'requested' | 'blocked'

/** What waits outside the inbox: requests of others, and blocked chats. */
export function MessageRequestsScreen() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { initialTab } = useRouteParams<'MessageRequestsScreen'>() ?? {}
  const { isPage, pageId } = useActor()
  const [chosen, setTab] = useState<Tab>(initialTab === 'blocked' ? 'blocked' : 'requested')
  // Nobody has to ask a page before they write to it.
  const tab = isPage ? 'blocked' : chosen

  const isShown = ({ status, requestDirection, senderPageId }: Conversation) =>
    senderPageId === pageId &&
    status === tab &&
    (tab === 'blocked' || requestDirection === 'incoming')
  const list = usePagedList<Conversation>(`${tab} ${pageId ?? ''}`, {
    keyOf: ({ id }) => id,
    load: ({ offset }) => loadMessageDirectory(tab, offset, PAGE, isShown),
  })
  useReturn(list.renew)
  const rows = sortConversations(useConversations().filter(isShown))

  return (
    <ScreenFrame
      name="MessageRequestsScreen"
      title={t('messages.requests')}
      subtitle={t(isPage ? 'messages.requestsOfPage' : 'messages.requestsHint')}
    >
      <View role="tablist" style={styles.tabs}>
        {!isPage && <TabButton tab="requested" chosen={tab} onChoose={setTab} />}
        <TabButton tab="blocked" chosen={tab} onChoose={setTab} />
      </View>
      <PagedList
        list={{ ...list, rows }}
        texts={
          tab === 'requested'
            ? {
                none: t('messages.noPending'),
                whyNone: t('messages.noPendingHint'),
                icon: 'mail-open-outline',
              }
            : {
                none: t('messages.noBlocked'),
                whyNone: t('messages.noBlockedHint'),
                icon: 'ban-outline',
              }
        }
        renderItem={(conversation) => (
          <RequestRow
            conversation={conversation}
            onOpen={() =>
              navigation.navigate('MessageThreadScreen', { conversationId: conversation.id })
            }
          />
        )}
      />
    </ScreenFrame>
  )
}

interface TabButtonProps {
  tab: Tab
  chosen: Tab
  onChoose(tab: Tab): void
}

function TabButton({ tab, chosen, onChoose }: TabButtonProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const isChosen = tab === chosen
  return (
    <Pressable
      role="tab"
      aria-selected={isChosen}
      onPress={() => onChoose(tab)}
      style={[styles.tab, { backgroundColor: isChosen ? palette.primary : palette.surface4 }]}
    >
      <CommonTypography
        variant="semiRegular"
        fontFamily="Medium"
        color={isChosen ? 'on_primary' : 'primaryContent'}
      >
        {t(`messages.${tab}`)}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
  tab: { paddingHorizontal: 18, paddingVertical: 10, borderRadius: 20 },
})
