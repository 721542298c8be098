import { StyleSheet, View } from 'react-native'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { RadioRow } from '@/Presentation/Components/Choices/RadioRow'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdGoal } from '@/Services/Ads/campaign'
import { AD_GOAL_OPTIONS, keysOf } from '@/Services/Ads/options'

const ICONS: Record<AdGoal, IconName> = {
  automatic: 'flash-outline',
  conversations: 'chatbubble-ellipses-outline',
  video_views: 'play-circle-outline',
  followers: 'person-add-outline',
  engagement: 'heart-outline',
}

export function GoalSection({ goal, onChoose }: { goal: AdGoal; onChoose(goal: AdGoal): void }) {
  const { t } = useTranslation()
  return (
    <Card
      title={t('promote.goalTitle')}
      end={<SecondaryText>{t(`promote.goals.${goal}.results`)}</SecondaryText>}
    >
      <View role="radiogroup" aria-label={t('promote.goalTitle')} style={styles.goals}>
        {keysOf(AD_GOAL_OPTIONS).map((key) => (
          <RadioRow
            isSmall
            key={key}
            icon={ICONS[key]}
            title={t(`promote.goals.${key}.label`)}
            text={t(`promote.goals.${key}.text`)}
            isChosen={key === goal}
            onPress={() => onChoose(key)}
          />
        ))}
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({ goals: { gap: 8 } })
