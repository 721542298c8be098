import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { IconDialog } from '@/Presentation/Components/Frame/IconDialog'
import { SettingsRow } from '@/Presentation/Components/Rows/SettingsRows'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { groupDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useRefetchOnWalletChange } from '@/Presentation/Wallet/useRefetchOnWalletChange'
import { cachedOwnProfile } from '@/Services/Profiles/ownProfile'
import { parseProfile } from '@/Services/Profiles/profile'
import type { MonetizationStatus } from '@/Services/Wallet/records'
import { fetchMonetization } from '@/Services/Wallet/wallet'

const GREEN = '#22C55E'
/** An empty line while loading, so that the rows below do not move when the text appears. */
const EMPTY_LINE = ' '

/** Shows whether the active profile earns money with its posts, and if not, why. */
export function MonetizationRow() {
  const { t } = useTranslation()
  const { isPage, page, pageId } = useActor()
  const [isOpen, setOpen] = useState(false)
  const status = useRecord<MonetizationStatus>(`monetization ${pageId ?? ''}`, {
    load: async () => (await fetchMonetization(pageId)) ?? null,
  })
  useRefetchOnWalletChange(() => void status.invalidate())

  const cachedProfile = parseProfile(cachedOwnProfile({ page }) ?? {}, isPage)
  const isLoaded = status.value !== undefined || !status.isLoading
  const { rowText, ...dialog } = useStatusTexts(status.value, cachedProfile.followers, isPage)
  return (
    <>
      <SettingsRow
        icon="cash-outline"
        title={t('settingsScreen.creator.monetization')}
        text={isLoaded ? rowText : EMPTY_LINE}
        onPress={() => setOpen(true)}
      />
      <IconDialog
        visible={isOpen}
        {...dialog}
        closeLabel={t('settingsScreen.monetizationModal.close')}
        onClose={() => setOpen(false)}
      />
    </>
  )
}

function useStatusTexts(
  status: MonetizationStatus | undefined,
  followers: number,
  isPage: boolean,
) {
  const { t, language } = useTranslation()
  const target = t(`settingsScreen.monetizationModal.${isPage ? 'page' : 'account'}`)
  if (!status) {
    return {
      rowText: t('settingsScreen.creator.monetizationUnavailable'),
      icon: 'lock-closed-outline',
      title: t('settingsScreen.monetizationModal.title'),
      message: t('settingsScreen.monetizationModal.unavailableMessage'),
    } as const
  }
  if (status.isRestricted) {
    // Show the reason, not the number of followers: more followers would not lift the restriction.
    const { restrictedMessage, restrictionReason } = status
    const reason =
      restrictedMessage ?? restrictionReason ?? t('creator.monetization.restrictedText')
    const title = t('creator.monetization.restricted')
    return { rowText: reason, icon: 'lock-closed-outline', title, message: reason } as const
  }
  if (status.enabled) {
    return {
      rowText: t('settingsScreen.creator.monetizationActive'),
      icon: 'checkmark-circle',
      colour: GREEN,
      title: t('settingsScreen.monetizationModal.enabledTitle'),
      message: t('settingsScreen.monetizationModal.enabledMessage', { target }),
    } as const
  }
  if (status.eligible) {
    return {
      rowText: t('settingsScreen.creator.monetizationEligible'),
      icon: 'cash-outline',
      title: t('settingsScreen.monetizationModal.eligibleTitle'),
      message: t('settingsScreen.monetizationModal.eligibleMessage', { target }),
    } as const
  }
  const counts = {
    current: groupDigits(status.followers ?? followers, language),
    required: groupDigits(status.minimumFollowers, language),
  }
  return {
    rowText: t('settingsScreen.creator.monetizationNeedFollowers', counts),
    icon: 'lock-closed-outline',
    title: t('settingsScreen.monetizationModal.unlockTitle'),
    message: t('settingsScreen.monetizationModal.needFollowersMessage', counts),
  } as const
}
