import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { WritePermission } from '@/Services/Messages/whoMayWrite'

interface MessageThreadBannerProps {
  permission?: WritePermission
  onAccept(): void
  onToggleBlock(): void
}

/** Says why the person cannot write in this chat, with a button if they can change that. */
export function MessageThreadBanner({
  permission,
  onAccept,
  onToggleBlock,
}: MessageThreadBannerProps) {
  const { t } = useTranslation()
  if (permission === 'onceUnblocked') {
    return (
      <View role="status" style={[styles.strip, styles.blocked]}>
        <CommonTypography
          variant="semiRegular"
          fontFamily="Bold"
          textStyle={[styles.texts, styles.white]}
        >
          {t('messages.isBlocked')}
        </CommonTypography>
        <Pressable role="button" hitSlop={14} onPress={onToggleBlock}>
          <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={styles.unblock}>
            {t('messages.unblock')}
          </CommonTypography>
        </Pressable>
      </View>
    )
  }
  if (permission === 'nothingYet') {
    return <Strip title={t('messages.sentAsRequest')} hint={t('messages.sentAsRequestHint')} />
  }
  if (permission !== 'onceAccepted') return null
  return (
    <Strip title={t('messages.needsApproval')} hint={t('messages.needsApprovalHint')}>
      <SmallButton label={t('messages.accept')} isMain onPress={onAccept} />
    </Strip>
  )
}

function Strip({ title, hint, children }: { title: string; hint?: string; children?: ReactNode }) {
  const palette = useDravikTheme()
  const colours = {
    backgroundColor: `${palette.primary}12`,
    borderColor: `${palette.primary}30`,
  }
  return (
    <View role="status" style={[styles.strip, colours]}>
      <View style={styles.texts}>
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {title}
        </CommonTypography>
        {hint && (
          <CommonTypography variant="small" color="secondaryContent">
            {hint}
          </CommonTypography>
        )}
      </View>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 12,
    marginTop: 10,
    padding: 14,
    borderWidth: 1,
    borderRadius: 16,
  },
  texts: { flex: 1, gap: 4 },
  /** Dark in both themes, to set blocked chats apart. */
  blocked: { borderColor: '#1F2937', backgroundColor: '#111827' },
  white: { color: 'white' },
  unblock: { color: '#F9A8D4' },
})
