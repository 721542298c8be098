import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { readPersonFields } from '@/Core/ActiveProfile/actor'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { useTypedSelector } from '@/Core/Store/store'
import { showToast } from '@/Platform/dialogs/toast'
import { Thread, type ThreadHandle } from '@/Platform/lists/Thread'
import { hideKeyboard, KeyboardLift } from '@/Platform/touch/keyboard'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { GifPickerModal } from '@/Presentation/Gifs/GifPickerModal'
import { useNow } from '@/Presentation/Hooks/useNow'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { acceptRequest, setChatBlocked } from '@/Presentation/Messages/changeConversation'
import { ChatSubscription, PresenceSubscription } from '@/Presentation/Messages/useMessages'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translator, useTranslation } from '@/Presentation/Translations/translator'
import { sendMessageInConversation } from '@/Services/Messages/outbox'
import type {
  Conversation,
  MessageContent,
  ThreadMessage,
  WaitingMessage,
} from '@/Services/Messages/records'
import { useMyPage } from '@/Services/Pages/ownPages'
import { ConversationMenu } from './ConversationMenu'
import { MessageImagePreviewModal } from './MessageImagePreviewModal'
import { MessageMenu } from './MessageMenu'
import { MessageThreadBanner } from './MessageThreadBanner'
import { type BubbleHandlers, hasMenu, MessageThreadBubble } from './MessageThreadBubble'
import { MessageThreadComposer } from './MessageThreadComposer'
import { MessageThreadHeader } from './MessageThreadHeader'
import { MessageThreadIntroCard } from './MessageThreadIntroCard'
import { FromStranger } from './PictureContents'
import { pickAndSendPhoto } from './pickAndSendPhoto'
import { TarntalkComingSoonModal } from './TarntalkComingSoonModal'
import type { ChatListMessage } from './threadRows'
import { useConversationThread } from './useConversationThread'

/** The placeholder of the input field, by what the person may write. */
const HINTS = {
  everything: 'write',
  request: 'writeRequest',
  nothingYet: 'waitingForAcceptance',
  onceAccepted: 'acceptToChat',
  onceUnblocked: 'unblockToChat',
} as const

const keyOf = ({ message }: ChatListMessage) => message.key

export function MessageThreadScreen() {
  const { conversationId } = useRouteParams<'MessageThreadScreen'>() ?? {}
  return <OpenConversation key={conversationId} id={String(conversationId ?? '')} />
}

function OpenConversation({ id }: { id: string }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const now = useNow()
  const thread = useConversationThread(id)
  const { conversation, permission, messages, rows, list } = thread
  const threadRef = useRef<ThreadHandle>(null)
  const [menuMessage, setMenuMessage] = useState<ThreadMessage>()
  const [previewUrl, setPreviewUrl] = useState<string>()
  const [call, setCall] = useState<'audio' | 'video'>()
  const [isMenuOpen, setMenuOpen] = useState(false)
  const [isChoosingGif, setChoosingGif] = useState(false)

  // Screens opened from here get the actor of this chat: the page it belongs to, or the person.
  const actsAs = conversation && (conversation.senderPageId ?? 'oneself')
  const [handlers] = useState<BubbleHandlers>(() => ({
    onOpenImagePreview: setPreviewUrl,
    onOpenPostPreview: (postId) => navigation.navigate('PostDetailsScreen', { postId, actsAs }),
    onHold(message) {
      hideKeyboard()
      if (hasMenu(message)) setMenuMessage(message)
    },
  }))

  const openProfile = () => {
    if (!conversation) return
    const { targetPageId, peerUserId } = conversation
    navigation.navigate(
      'PublicProfileScreen',
      targetPageId ? { pageId: targetPageId, actsAs } : { userId: peerUserId, actsAs },
    )
  }
  const toggleBlock = () => void setChatBlocked(id, conversation?.status !== 'blocked')
  const sendThreadMessage = (content: MessageContent) =>
    sendMessageInConversation({ conversationId: id, content })
  const choosePhoto = async () => {
    if (!conversation) return
    if (permission !== 'everything') {
      showToast({ title: t('messages.photosLocked'), message: t('messages.photosLockedHint') })
      return
    }
    await pickAndSendPhoto(id)
  }
  // Scroll to a message that was just sent, in case the person had scrolled back.
  const newest = messages[0]
  const justSentKey = newest?.delivery === 'pending' ? newest.key : undefined
  useEffect(() => {
    if (justSentKey) threadRef.current?.scrollToNewest(false)
  }, [justSentKey])
  useRefusalToasts(thread.waiting)
  // For a blocked person, the status before blocking tells whether they are a stranger.
  const isStranger =
    conversation?.status === 'blocked'
      ? conversation.previousStatus !== 'inbox'
      : conversation?.status === 'requested' && conversation.requestDirection === 'incoming'
  // Also locked while there is no conversation: the message would go nowhere.
  const isLocked = permission !== 'everything' && permission !== 'request'
  // The request has not reached the server yet, so the other person has not been asked.
  const isRequestUnsent = permission === 'nothingYet' && !conversation?.lastMessagePreview
  const unsentHint = newest?.delivery === 'failed' ? 'notSentTitle' : 'sending'
  const hint = isRequestUnsent ? unsentHint : permission ? HINTS[permission] : 'write'

  return (
    <ScreenFrame name="MessageThreadScreen">
      <MessageThreadHeader
        conversation={conversation}
        now={now}
        onBack={navigation.goBack}
        onOpenProfile={openProfile}
        onAudioCall={() => setCall('audio')}
        onVideoCall={() => setCall('video')}
        onOpenMenu={() => setMenuOpen(true)}
      />
      {conversation && (
        <>
          {conversation.chatId && <ChatSubscription chatId={conversation.chatId} />}
          <PresenceSubscription userId={conversation.peerUserId} />
          <MessageThreadBanner
            permission={isRequestUnsent ? undefined : permission}
            onAccept={() => {
              hideKeyboard()
              void acceptRequest(id)
            }}
            onToggleBlock={toggleBlock}
          />
        </>
      )}
      <KeyboardLift style={styles.grow}>
        <Thread
          ref={threadRef}
          testID="thread"
          data={rows}
          keyOf={keyOf}
          renderItem={(row) => (
            <FromStranger value={isStranger && !row.message.isOwn}>
              <MessageThreadBubble row={row} handlers={handlers} />
            </FromStranger>
          )}
          onEnd={thread.onEnd}
          endAt={1.5}
          onAtNewest={thread.onAtNewest}
          empty={
            list.problem ? (
              <LoadNotice
                title={t('messages.threadNotLoaded')}
                problem={list.problem}
                onRetry={list.retry}
              />
            ) : undefined
          }
          top={<ThreadTop thread={thread} onOpenProfile={openProfile} />}
          bottom={<View style={styles.air} />}
        />
        {conversation && <WritingAs {...conversation} />}
        <MessageThreadComposer
          conversationId={id}
          hint={t(`messages.${hint}`)}
          disabled={isLocked}
          onSendText={(text) => sendThreadMessage({ kind: 'text', text })}
          onOpenImage={choosePhoto}
          onOpenGif={() => {
            hideKeyboard()
            setChoosingGif(true)
          }}
        />
      </KeyboardLift>

      <MessageMenu
        conversationId={id}
        message={menuMessage}
        onClose={() => setMenuMessage(undefined)}
      />
      {previewUrl && (
        <MessageImagePreviewModal imageUrl={previewUrl} onClose={() => setPreviewUrl(undefined)} />
      )}
      {call && <TarntalkComingSoonModal kind={call} onDismiss={() => setCall(undefined)} />}
      <GifPickerModal
        // Closes if writing gets locked: by a block, or a request sent from the person's other
        // phone.
        visible={isChoosingGif && !isLocked}
        onClose={() => setChoosingGif(false)}
        onSelectGif={(gifUrl) => sendThreadMessage({ kind: 'gif', gifUrl })}
      />
      {conversation && (
        <ConversationMenu
          visible={isMenuOpen}
          conversation={conversation}
          onToggleBlock={toggleBlock}
          onClose={() => setMenuOpen(false)}
        />
      )}
    </ScreenFrame>
  )
}

/**
 * Says as whom the viewer writes. In a page's chat: as that page. In their own chat: as themselves,
 * which is only said while they act as a page.
 */
function WritingAs({ senderPageId }: Pick<Conversation, 'senderPageId'>) {
  const { t } = useTranslation()
  const { isPage: actsAsPage } = useActor()
  const page = useMyPage(senderPageId ?? null)
  const ownName = useTypedSelector(({ user }) => readPersonFields(user.user).name)
  const name = senderPageId === undefined ? actsAsPage && ownName : page?.name
  if (!name) return null
  return (
    <CommonTypography variant="small" color="secondaryContent" textStyle={styles.writingAs}>
      {t('messages.replyingAs', { name })}
    </CommonTypography>
  )
}

/** Shows a toast when the server refuses a message, or a photo was deleted before its upload. */
function useRefusalToasts(waitingMessages: readonly WaitingMessage[]) {
  const refused = waitingMessages.filter(({ refusal }) => refusal !== undefined)
  const lastShown = useRef(refused)
  const showReason = useEffectEvent((reason: string) => {
    const t = translator.getT()
    showToast({
      title: t('messages.notSentTitle'),
      message: reason || t('messages.notSentHint'),
      preset: 'error',
    })
  })
  useEffect(() => {
    const isNew = ({ key }: WaitingMessage) => !lastShown.current.some((shown) => shown.key === key)
    const latest = refused.findLast(isNew)
    lastShown.current = refused
    if (latest) showReason(latest.refusal ?? '')
  }, [refused])
}

interface ThreadTopProps {
  thread: ReturnType<typeof useConversationThread>
  onOpenProfile(): void
}

/** Above the oldest message: a spinner or "retry" for earlier ones, or the chat's beginning. */
function ThreadTop({ thread, onOpenProfile }: ThreadTopProps) {
  const { t } = useTranslation()
  const { conversation, permission, messages, isWholeChatShown, list } = thread
  if (list.phase === 'moreFailed') {
    return <RetryLine text={t('messages.noEarlier')} onRetry={list.retry} />
  }
  if (list.phase === 'loadingMore' || (list.phase === 'loading' && !messages.length)) {
    return <Spinner />
  }
  if (!conversation || list.problem || !isWholeChatShown) return null
  return (
    <>
      {messages.length === 0 && (
        <MessageThreadIntroCard
          conversation={conversation}
          permission={permission}
          onViewProfile={onOpenProfile}
        />
      )}
      <ChatStartHint conversation={conversation} isEmpty={messages.length === 0} />
    </>
  )
}

/** Says that the two can write to each other now, or in an empty chat how to begin. */
function ChatStartHint({
  conversation,
  isEmpty,
}: {
  conversation: Conversation
  isEmpty: boolean
}) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { connectedAt, peerName, status } = conversation
  // While a request is pending, the two are not connected yet.
  if (status === 'requested' || (!connectedAt && !isEmpty)) return null
  return (
    <View style={styles.beginning}>
      {!connectedAt && (
        <Icon name="chatbubble-ellipses-outline" size={28} color={palette.secondaryContent} />
      )}
      <CommonTypography variant="small" color="secondaryContent" textStyle={styles.centred}>
        {connectedAt
          ? t('messages.connected', { name: peerName || t('messages.unknownPeer') })
          : t('messages.first')}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  air: { height: 8 },
  beginning: { alignItems: 'center', gap: 8, paddingHorizontal: 40, paddingVertical: 16 },
  centred: { textAlign: 'center' },
  writingAs: { textAlign: 'center', paddingHorizontal: 16, paddingBottom: 6 },
})
