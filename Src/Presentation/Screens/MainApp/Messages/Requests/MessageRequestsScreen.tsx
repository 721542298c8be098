import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { Tabs } from '@/Presentation/Components/Choices/Tabs'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { sortConversations } from '@/Presentation/Messages/messageTexts'
import { isMessageRequest } from '@/Presentation/Messages/requests'
import { useConversations } from '@/Presentation/Messages/useMessages'
import { useTranslation } from '@/Presentation/Translations/translator'
import { loadMessageDirectory } from '@/Services/Messages/chatList'
import type { Conversation } from '@/Services/Messages/records'
import { RequestRow } from './RequestRow'

const PAGE_SIZE = 20

const TABS = ['requested', 'blocked'] as const
type Tab = (typeof TABS)[number]

/** The chats outside the inbox: requests from others, and blocked ones. */
export function MessageRequestsScreen() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { initialTab } = useRouteParams<'MessageRequestsScreen'>() ?? {}
  const { isPage, pageId } = useActor()
  const [chosenTab, setChosenTab] = useState<Tab>(
    initialTab === 'blocked' ? 'blocked' : 'requested',
  )
  // Pages get no requests: everybody may write to them.
  const tab = isPage ? 'blocked' : chosenTab

  const belongsToTab = (chat: Conversation) =>
    chat.senderPageId === pageId &&
    (tab === 'blocked' ? chat.status === tab : isMessageRequest(chat, 'incoming'))
  const list = usePagedList<Conversation>(`${tab} ${pageId ?? ''}`, {
    keyOf: ({ id }) => id,
    load: ({ offset, rows }) => loadMessageDirectory(tab, offset, PAGE_SIZE, belongsToTab, rows),
  })
  useRefetchOnFocus(list.refetch)
  const rows = sortConversations(useConversations().filter(belongsToTab))

  return (
    <ScreenFrame
      name="MessageRequestsScreen"
      title={t('messages.requests')}
      subtitle={t(isPage ? 'messages.requestsOfPage' : 'messages.requestsHint')}
    >
      {!isPage && (
        <Tabs
          fill
          label={t('messages.requests')}
          tabs={TABS.map((key) => ({ key, label: t(`messages.${key}`) }))}
          selected={tab}
          onSelect={setChosenTab}
        />
      )}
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
