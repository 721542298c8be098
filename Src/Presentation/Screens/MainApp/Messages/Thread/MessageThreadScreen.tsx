import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { showToast } from '@/Platform/dialogs/toast'
import { Thread, type ThreadHandle } from '@/Platform/lists/Thread'
import { hideKeyboard, KeyboardLift } from '@/Platform/touch/keyboard'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { ScreenFrame } from '@/Presentation/Components/ScreenFrame'
import { GifPickerModal } from '@/Presentation/Gifs/GifPickerModal'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { accept, setBlocked } from '@/Presentation/Messages/changeConversation'
import { JoinedChat, useNow, WatchedPerson } from '@/Presentation/Messages/useMessages'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translator, useTranslation } from '@/Presentation/Translations/translator'
import { sendMessageInConversation } from '@/Services/Messages/outbox'
import type {
  Conversation,
  MessageContent,
  ThreadMessage,
  WaitingMessage,
} from '@/Services/Messages/records'
import { CallNotice } from './CallNotice'
import { Composer } from './Composer'
import { ConversationMenu } from './ConversationMenu'
import { composerState } from './composerState'
import { IntroCard } from './IntroCard'
import { type BubbleHandlers, MessageBubble } from './MessageBubble'
import { MessageMenu } from './MessageMenu'
import { PhotoPreview } from './PhotoPreview'
import { sendPhoto } from './sendPhoto'
import { ThreadBanner } from './ThreadBanner'
import { ThreadHeader } from './ThreadHeader'
import type { ThreadRow } from './threadRows'
import { useConversationThread } from './useConversationThread'

const CLOCK_MS = 30_000

const keyOf = ({ message }: ThreadRow) => message.key

/** One conversation. */
export function MessageThreadScreen() {
  const { conversationId } = useRouteParams<'MessageThreadScreen'>() ?? {}
  return <OpenConversation key={conversationId} id={String(conversationId ?? '')} />
}

function OpenConversation({ id }: { id: string }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const now = useNow(CLOCK_MS)
  const thread = useConversationThread(id)
  const { conversation, messages, rows, list } = thread
  const timeline = useRef<ThreadHandle>(null)
  const [held, setHeld] = useState<ThreadMessage>()
  const [photo, setPhoto] = useState<string>()
  const [call, setCall] = useState<'audio' | 'video'>()
  const [isMenuOpen, setMenuOpen] = useState(false)
  const [isChoosingGif, setChoosingGif] = useState(false)

  const [on] = useState<BubbleHandlers>(() => ({
    onOpenPhoto: setPhoto,
    onOpenPost: (postId) => navigation.navigate('PostDetailsScreen', { postId }),
    onHold(message) {
      hideKeyboard()
      // There is nothing to do with what others sent but to copy their words.
      if (message.isOwn || message.content.kind === 'text') setHeld(message)
    },
  }))

  const openProfile = () => {
    if (!conversation) return
    const { targetPageId, peerUserId } = conversation
    navigation.navigate(
      'PublicProfileScreen',
      targetPageId ? { pageId: targetPageId } : { userId: peerUserId },
    )
  }
  const send = (content: MessageContent) => {
    if (!conversation) return
    sendMessageInConversation({ conversationId: id, content })
  }
  const choosePhoto = async () => {
    if (!conversation) return
    if (conversation.status !== 'inbox') {
      showToast({ title: t('messages.photosLocked'), message: t('messages.photosLockedHint') })
      return
    }
    await sendPhoto(id)
  }
  // Whoever has read back sees what they have just written.
  const newest = messages[0]
  const written = newest?.delivery === 'pending' ? newest.key : undefined
  useEffect(() => {
    if (written) timeline.current?.toNewest(false)
  }, [written])
  useRefusals(thread.waiting)
  const { isLocked, hint } = composerState(conversation, messages.length > 0)

  return (
    <ScreenFrame name="MessageThreadScreen">
      <ThreadHeader
        conversation={conversation}
        now={now}
        onBack={navigation.goBack}
        onOpenProfile={openProfile}
        onCall={setCall}
        onOptions={() => setMenuOpen(true)}
      />
      {conversation && (
        <>
          {conversation.chatId && <JoinedChat chatId={conversation.chatId} />}
          <WatchedPerson userId={conversation.peerUserId} />
          <ThreadBanner
            status={conversation.status}
            requestDirection={conversation.requestDirection}
            onAccept={() => {
              hideKeyboard()
              void accept(id)
            }}
            onUnblock={() => void setBlocked(id, false)}
          />
        </>
      )}
      <KeyboardLift style={styles.grow}>
        <Thread
          ref={timeline}
          testID="thread"
          data={rows}
          keyOf={keyOf}
          renderItem={(row) => <MessageBubble row={row} on={on} />}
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
        <Composer
          conversationId={id}
          hint={t(`messages.${hint}`)}
          isLocked={isLocked}
          isFirst={conversation?.requestDirection === 'outgoing'}
          onSend={(text) => send({ kind: 'text', text })}
          onPhoto={choosePhoto}
          onGif={() => {
            hideKeyboard()
            setChoosingGif(true)
          }}
        />
      </KeyboardLift>

      <MessageMenu conversationId={id} message={held} onClose={() => setHeld(undefined)} />
      {photo && <PhotoPreview address={photo} onClose={() => setPhoto(undefined)} />}
      {call && <CallNotice kind={call} onClose={() => setCall(undefined)} />}
      <GifPickerModal
        visible={isChoosingGif}
        onClose={() => setChoosingGif(false)}
        onSelectGif={(url) => send({ kind: 'gif', url })}
      />
      {conversation && (
        <ConversationMenu
          visible={isMenuOpen}
          conversation={conversation}
          onClose={() => setMenuOpen(false)}
        />
      )}
    </ScreenFrame>
  )
}

/** Says at once when the server does not take a message. */
function useRefusals(waiting: readonly WaitingMessage[]) {
  const refused = waiting.findLast(({ refusal }) => refusal !== undefined)
  const told = useRef(refused?.key)
  const tell = useEffectEvent((reason: string) => {
    const t = translator.texts()
    showToast({
      title: t('messages.notSentTitle'),
      message: reason || t('messages.notSentHint'),
      preset: 'error',
    })
  })
  const key = refused?.key
  const reason = refused?.refusal
  useEffect(() => {
    if (key === undefined || key === told.current) return
    told.current = key
    tell(reason ?? '')
  }, [key, reason])
}

interface ThreadTopProps {
  thread: ReturnType<typeof useConversationThread>
  onOpenProfile(): void
}

/** Above the oldest message: what is still to come, or where it all began. */
function ThreadTop({ thread, onOpenProfile }: ThreadTopProps) {
  const { t } = useTranslation()
  const { conversation, messages, isComplete, list } = thread
  if (list.phase === 'moreFailed') {
    return <RetryLine text={t('messages.noEarlier')} onRetry={list.retry} />
  }
  if (list.phase === 'loadingMore' || (list.phase === 'loading' && !messages.length)) {
    return <Spinner />
  }
  if (!conversation || list.problem || !isComplete) return null
  return (
    <>
      {messages.length === 0 && (
        <IntroCard conversation={conversation} onOpenProfile={onOpenProfile} />
      )}
      <Beginning conversation={conversation} isEmpty={messages.length === 0} />
    </>
  )
}

function Beginning({ conversation, isEmpty }: { conversation: Conversation; isEmpty: boolean }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { connectedAt, peerName, status } = conversation
  // While a request waits nobody is connected yet.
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
})
