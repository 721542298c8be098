import { StyleSheet, View } from 'react-native'
import { PRESS_PAIR_MS } from '@/Platform/touch/secondPress'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useNow } from '@/Presentation/Hooks/useNow'
import { accept, setBlocked } from '@/Presentation/Messages/changeConversation'
import {
  lastMessageAt,
  latestLine,
  latestOf,
  requestAge,
} from '@/Presentation/Messages/messageTexts'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Conversation } from '@/Services/Messages/records'

let decidedAt = 0

/** Ignores a quick second press: it may hit the next row, which has just moved up. */
function decide(step: () => Promise<unknown>): void {
  const isSecond = Date.now() - decidedAt < PRESS_PAIR_MS
  decidedAt = Date.now()
  if (!isSecond) void step()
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
        line={latestOf(conversation) ? latestLine(conversation, t) : t('messages.noMessages')}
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
              onPress={() => decide(() => setBlocked(id, false))}
            />
          ) : (
            <>
              <SmallButton
                label={t('messages.accept')}
                isMain
                isOutline
                onPress={() => decide(() => accept(id))}
              />
              <SmallButton
                label={t('messages.block')}
                isOutline
                onPress={() => decide(() => setBlocked(id, true))}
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
