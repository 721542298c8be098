import { StyleSheet, View } from 'react-native'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { ToggleRow } from '@/Presentation/Components/Rows/SettingsRows'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdPlacement } from '@/Services/Ads/campaign'
import { AD_PLACEMENT_OPTIONS, keysOf } from '@/Services/Ads/options'

const ICONS: Record<AdPlacement, IconName> = {
  feed: 'newspaper-outline',
  feels: 'videocam-outline',
  tarntalk: 'chatbox-ellipses-outline',
}

interface PlacementsSectionProps {
  placements: AdPlacement[]
  onChange(placements: AdPlacement[]): void
}

/** Chooses where the promotion is shown. At least one placement stays on. */
export function PlacementsSection({ placements, onChange }: PlacementsSectionProps) {
  const { t } = useTranslation()
  const toggle = (key: AdPlacement, isOn: boolean) => {
    const others = placements.filter((other) => other !== key)
    const next = isOn ? [...others, key] : others
    if (next.length) onChange(next)
  }
  return (
    <Card title={t('promote.placementsTitle')}>
      <View style={styles.rows}>
        {keysOf(AD_PLACEMENT_OPTIONS).map((key) => (
          <ToggleRow
            key={key}
            icon={ICONS[key]}
            title={t(`promote.placements.${key}`)}
            text={t(key === 'feed' ? 'promote.placementFeed' : 'promote.placementOther')}
            value={placements.includes(key)}
            onChange={(isOn) => toggle(key, isOn)}
          />
        ))}
      </View>
      <SecondaryText>{t('promote.placementsText')}</SecondaryText>
    </Card>
  )
}

// Cancels the card's padding: the rows have their own.
const styles = StyleSheet.create({ rows: { marginHorizontal: -16 } })
