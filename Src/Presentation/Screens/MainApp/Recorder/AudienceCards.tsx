import { Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Visibility } from '@/Services/Posts/newPost'

interface AudienceCardsProps {
  isPrivate: boolean
  chosen: Visibility
  onChoose(visibility: Visibility): void
}

/** Who may watch. Of a private account only its friends can. */
export function AudienceCards({ isPrivate, chosen, onChoose }: AudienceCardsProps) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const friends = { key: 'FRIENDS', name: 'friends', icon: 'people' } as const
  const everyone = { key: 'PUBLIC', name: 'everyone', icon: 'globe-outline' } as const
  return (
    <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <CommonTypography fontFamily="Bold">{t('recorder.caption.audience')}</CommonTypography>
      <CommonTypography variant="semiRegular" color="secondaryContent">
        {t('recorder.caption.audienceHint')}
      </CommonTypography>
      {(isPrivate ? [friends] : [everyone, friends]).map(({ key, name, icon }) => {
        const isChosen = key === chosen
        const hint = isPrivate ? 'privateHint' : (`${name}Hint` as const)
        return (
          <Pressable
            key={key}
            role="radio"
            aria-checked={isChosen}
            accessibilityLabel={t(`recorder.caption.${name}`)}
            onPress={() => onChoose(key)}
            style={[
              styles.choice,
              { borderColor: isChosen ? palette.primary : palette.base_300 },
              isChosen && { backgroundColor: `${palette.primary}0D` },
            ]}
          >
            <View
              style={[
                styles.mark,
                { backgroundColor: isChosen ? palette.primary : palette.base_300 },
              ]}
            >
              <Icon name={icon} size={18} color={isChosen ? '#FFFFFF' : undefined} />
            </View>
            <View style={styles.texts}>
              <CommonTypography fontFamily="Medium">
                {t(`recorder.caption.${name}`)}
              </CommonTypography>
              <CommonTypography variant="small" color="secondaryContent">
                {t(`recorder.caption.${hint}`)}
              </CommonTypography>
            </View>
            {isChosen && <Icon name="checkmark-circle" size={22} color={palette.primary} />}
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: 14, borderRadius: 16 },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderWidth: 1,
    borderRadius: 14,
  },
  mark: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 36,
    height: 36,
    borderRadius: 18,
  },
  texts: { flex: 1, gap: 2 },
})
