import { Pressable, StyleSheet, View } from 'react-native'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Visibility } from '@/Services/Posts/sending/newPost'

interface AudienceCardsProps {
  /** "friends": for a private account; "none": for a page, whose videos are always public. */
  choices: 'all' | 'friends' | 'none'
  chosen: Visibility
  onChoose(visibility: Visibility): void
}

const FRIENDS = { key: 'FRIENDS', name: 'friends', icon: 'people' } as const
const EVERYONE = { key: 'PUBLIC', name: 'everyone', icon: 'globe-outline' } as const
const CARDS = { all: [EVERYONE, FRIENDS], friends: [FRIENDS], none: [] }

/** Shows and changes who may watch the video. */
export function AudienceCards({ choices, chosen, onChoose }: AudienceCardsProps) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const isForFriends = chosen === 'FRIENDS'
  return (
    <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <View style={styles.heading}>
        <Icon name={(isForFriends ? FRIENDS : EVERYONE).icon} size={20} color={palette.primary} />
        <CommonTypography fontFamily="Bold" style={styles.texts}>
          {t(isForFriends ? 'recorder.caption.forFriends' : 'recorder.caption.forEveryone')}
        </CommonTypography>
      </View>
      {choices !== 'none' && (
        <CommonTypography variant="semiRegular" color="secondaryContent">
          {t('recorder.caption.audienceHint')}
        </CommonTypography>
      )}
      {CARDS[choices].map(({ key, name, icon }) => {
        const isChosen = key === chosen
        const hint = choices === 'friends' ? 'privateHint' : (`${name}Hint` as const)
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
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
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
