import { StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Conversation } from '@/Services/Messages/records'
import type { WritePermission } from '@/Services/Messages/whoMayWrite'
import { loadPerson } from '@/Services/Profiles/loadProfile'
import { parseProfile } from '@/Services/Profiles/profile'
import { resolveRelationshipState } from '@/Services/Relations/relation'
import { formatPlace, nextStepKey, noteKey, relationshipKey } from './introTexts'

interface MessageThreadIntroCardProps {
  conversation: Conversation
  permission?: WritePermission
  onViewProfile(): void
}

/** Introduces the other person or page while the conversation has no messages. */
export function MessageThreadIntroCard({
  conversation,
  permission,
  onViewProfile,
}: MessageThreadIntroCardProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { peerUserId, targetPageId } = conversation
  const record = useRecord(targetPageId ? null : peerUserId, {
    load: () => loadPerson(peerUserId),
  })
  const profile = record.value && parseProfile(record.value, false)
  const friendship = record.value && resolveRelationshipState(record.value).friendshipStatus
  const name = profile?.name || conversation.peerName || t('messages.unknownPeer')
  const username = profile?.username ?? conversation.peerUsername
  const place = formatPlace(profile)
  const bio = profile?.bio
  const helperText = place || bio || t(`messages.${nextStepKey(permission)}`)
  return (
    <View style={styles.room}>
      <View style={[styles.card, { borderColor: palette.base_300 }]}>
        <FeedAvatar
          image={resolveImageUrl(profile?.image ?? conversation.peerAvatar)}
          name={name}
          size={108}
        />
        <View style={styles.line}>
          <CommonTypography variant="subHeading1" fontFamily="Bold" textStyle={styles.centred}>
            {name}
          </CommonTypography>
          {(profile?.isVerified ?? conversation.peerVerified) && <VerifiedBadge size={17} />}
        </View>
        {username && (
          <CommonTypography variant="semiRegular" color="secondaryContent">
            @{username}
          </CommonTypography>
        )}
        <CommonTypography variant="semiRegular" textStyle={styles.centred}>
          {t(`messages.${relationshipKey(permission, conversation.isFriend, friendship)}`)}
        </CommonTypography>
        <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.centred}>
          {helperText}
        </CommonTypography>
        <SmallButton label={t('messages.viewProfile')} onPress={onViewProfile} />
      </View>
      <CommonTypography variant="small" color="secondaryContent" textStyle={styles.centred}>
        {place && bio ? bio : t(`messages.${noteKey(permission)}`)}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  room: { alignItems: 'center', gap: 12, padding: 24 },
  card: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: 8,
    padding: 20,
    borderWidth: 1,
    borderRadius: 24,
  },
  line: { flexDirection: 'row', alignItems: 'center' },
  centred: { textAlign: 'center' },
})
