import { StyleSheet, View } from 'react-native'
import type { PageAccessGrant } from '@/Core/types'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { RightsSwitches } from './RightsSwitches'
import type { PageAccess } from './usePageAccess'
import { useRightsText } from './useRightsText'

const STATUS_ACTIONS = {
  PENDING: { label: 'pageAccess.approve', next: 'ACCEPTED' },
  REJECTED: { label: 'pageAccess.reopen', next: 'PENDING' },
  ACCEPTED: { label: 'pageAccess.remove', next: 'REJECTED' },
} as const

interface GrantCardProps extends Pick<PageAccess, 'mayEdit' | 'busy' | 'change'> {
  grant: PageAccessGrant
}

/** One person's access to the page, with the switches and the button that change it. */
export function GrantCard({ grant, mayEdit, busy: busyUserIds, change }: GrantCardProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const describeRights = useRightsText()
  const { user, invitedByUser, status } = grant
  const isBusy = busyUserIds.includes(user.user_id)
  const { label, next: nextStatus } = STATUS_ACTIONS[status] ?? STATUS_ACTIONS.PENDING
  return (
    <View
      testID={`grant-${user.user_id}`}
      style={[styles.card, { backgroundColor: surfaceColour(palette) }, isBusy && styles.busy]}
    >
      <PersonRow
        name={user.name || t('profile.user')}
        image={user.image}
        line={describeRights(grant)}
      />
      <View style={styles.body}>
        {invitedByUser?.name && (
          <CommonTypography variant="small" color="secondaryContent">
            {t('pageAccess.invitedBy', { name: invitedByUser.name })}
          </CommonTypography>
        )}
        {status === 'ACCEPTED' && (
          <RightsSwitches
            rights={grant}
            disabled={!mayEdit || isBusy}
            onChange={(changes) => void change(grant, changes)}
          />
        )}
        {mayEdit && (
          <SmallButton
            label={t(label)}
            isMain={status === 'PENDING'}
            isBusy={isBusy}
            onPress={() => void change(grant, {}, nextStatus)}
            style={styles.statusButton}
          />
        )}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 16, marginBottom: 12, borderRadius: 16, overflow: 'hidden' },
  busy: { opacity: 0.7 },
  body: { paddingHorizontal: 16, paddingBottom: 14 },
  statusButton: { marginTop: 8 },
})
