import { StyleSheet, View } from 'react-native'
import { DOUBLE_TAP_MS } from '@/Platform/touch/secondPress'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useNow } from '@/Presentation/Hooks/useNow'
import { acceptRequest, setChatBlocked } from '@/Presentation/Messages/changeConversation'
import {
  lastMessageAt,
  newestMessageLine,
  newestMessageOf,
  requestAge,
} from '@/Presentation/Messages/messageTexts'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Conversation } from '@/Services/Messages/records'

let lastPressAt = 0

/** Ignores a quick second press: it may hit the next row, which has just moved up. */
function runOnFirstPress(action: () => Promise<unknown>): void {
  const isSecondPress = Date.now() - lastPressAt < DOUBLE_TAP_MS
  lastPressAt = Date.now()
  if (!isSecondPress) void action()
}

interface RequestRowProps {
  conversation: Conversation
  onOpen(): void
}

/** A request with buttons to accept or block, or a blocked chat with a button to unblock. */
export function RequestRow({ conversation, onOpen }: RequestRowProps) {
  const { t, language } = useTranslation()
  const now = useNow()
  const { id, peerName, peerAvatar, peerVerified, status } = conversation
  const isBlocked = status === 'blocked'
  const age = requestAge(lastMessageAt(conversation), t, language, now)
  return (
    <View style={styles.row}>
      <PersonRow
        name={peerName || t('messages.unknownPeer')}
        image={peerAvatar}
        isVerified={peerVerified}
        line={
          newestMessageOf(conversation)
            ? newestMessageLine(conversation, t)
            : t('messages.noMessages')
        }
        onPress={onOpen}
        asideText={age}
        aside={
          <CommonTypography variant="small" color="secondaryContent">
            {age}
          </CommonTypography>
        }
      />
      <View style={styles.below}>
        <CommonTypography variant="small" color="secondaryContent" numberOfLines={2}>
          {t(isBlocked ? 'messages.blockedNote' : 'messages.requestNote')}
        </CommonTypography>
        <View style={styles.buttons}>
          {isBlocked ? (
            <SmallButton
              label={t('messages.unblock')}
              onPress={() => runOnFirstPress(() => setChatBlocked(id, false))}
            />
          ) : (
            <>
              <SmallButton
                label={t('messages.accept')}
                isMain
                isOutline
                onPress={() => runOnFirstPress(() => acceptRequest(id))}
              />
              <SmallButton
                label={t('messages.block')}
                isOutline
                onPress={() => runOnFirstPress(() => setChatBlocked(id, true))}
              />
            </>
          )}
        </View>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { paddingBottom: 12 },
  // Indented to align with the texts above, right of the picture.
  below: { gap: 8, paddingLeft: 76, paddingRight: 16 },
  buttons: { flexDirection: 'row', gap: 8 },
})
