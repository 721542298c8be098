import { StyleSheet, View } from 'react-native'
import type { PagePermissions } from '@/Core/types'
import { Toggle } from '@/Presentation/Components/Buttons/Toggle'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { RIGHTS } from './rights'

interface RightsSwitchesProps {
  rights: PagePermissions
  disabled: boolean
  onChange(changes: Partial<PagePermissions>): void
}

/** Switches for what a person may do for a page. */
export function RightsSwitches({ rights, disabled, onChange }: RightsSwitchesProps) {
  const { t } = useTranslation()
  return (
    <View>
      {RIGHTS.map((right) => {
        const isCoveredByFullAccess = right !== 'full_access' && rights.full_access
        return (
          <View key={right} style={styles.row}>
            <CommonTypography variant="semiRegular" style={styles.label}>
              {t(`pageAccess.rights.${right}`)}
            </CommonTypography>
            <Toggle
              label={t(`pageAccess.rights.${right}`)}
              value={rights[right]}
              disabled={disabled || isCoveredByFullAccess}
              onValueChange={(isOn) => onChange({ [right]: isOn })}
            />
          </View>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 44 },
  label: { flex: 1 },
})
