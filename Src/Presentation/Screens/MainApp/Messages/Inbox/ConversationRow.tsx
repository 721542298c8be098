import { StyleSheet, View } from 'react-native'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { inboxTime, lastMessageAt, newestMessageLine } from '@/Presentation/Messages/messageTexts'
import { OnlineDot } from '@/Presentation/Messages/OnlineDot'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Conversation } from '@/Services/Messages/records'

interface ConversationRowProps {
  conversation: Conversation
  isOnline: boolean
  now: number
  onOpen(id: string): void
}

export function ConversationRow({ conversation, isOnline, now, onOpen }: ConversationRowProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { id, peerName, peerAvatar, peerVerified, unreadCount, status, lastMessagePreview } =
    conversation
  const isUnread = unreadCount > 0
  // A request counts as sent only once the server has its message.
  const isRequestSent = status === 'requested' && lastMessagePreview !== undefined
  const time = inboxTime(lastMessageAt(conversation), t, language, now)
  return (
    <PersonRow
      name={peerName || t('messages.unknownPeer')}
      image={peerAvatar}
      isVerified={peerVerified}
      line={newestMessageLine(conversation, t)}
      isNew={isUnread}
      pictureBadge={isOnline && <OnlineDot />}
      onPress={() => onOpen(id)}
      asideText={joinTexts(
        time,
        isUnread ? t('messages.unread') : isRequestSent && t('messages.waitsForAnswer'),
      )}
      aside={
        <View style={styles.aside}>
          <CommonTypography
            variant="small"
            fontFamily={isUnread ? 'Bold' : 'Regular'}
            color={isUnread ? 'primaryText' : 'secondaryContent'}
          >
            {time}
          </CommonTypography>
          <View style={styles.below}>
            {isUnread ? (
              <View
                role="img"
                aria-label={t('messages.unread')}
                style={[styles.unread, { backgroundColor: palette.primary }]}
              />
            ) : (
              isRequestSent && (
                <CommonTypography variant="small" color="secondaryContent">
                  {t('messages.waitsForAnswer')}
                </CommonTypography>
              )
            )}
          </View>
        </View>
      }
    />
  )
}

const styles = StyleSheet.create({
  aside: { alignItems: 'flex-end', gap: 6 },
  /** Keeps its height when empty, so that the time stays level with the name. */
  below: { justifyContent: 'center', minHeight: 16 },
  unread: { width: 10, height: 10, margin: 2, borderRadius: 5 },
})
