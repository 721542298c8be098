import { Pressable, StyleSheet, View } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Visibility } from '@/Services/Posts/newPost'
import { CommonTypography } from './CommonTypography'
import { Icon } from './Icon'

const LOOKS = {
  PUBLIC: { icon: 'earth', name: 'public' },
  FRIENDS: { icon: 'people', name: 'friends' },
  PRIVATE: { icon: 'lock-closed', name: 'onlyMe' },
} as const

interface AudienceChipsProps<Choice extends Visibility> {
  choices: readonly Choice[]
  chosen: Choice
  onChoose(choice: Choice): void
}

/** Who will see what is being written. */
export function AudienceChips<Choice extends Visibility>(props: AudienceChipsProps<Choice>) {
  const { choices, chosen, onChoose } = props
  const palette = useDravikTheme()
  const { t } = useTranslation()
  return (
    <View role="radiogroup" style={styles.choices}>
      {choices.map((choice) => {
        const { icon, name } = LOOKS[choice]
        const isChosen = choice === chosen
        const colour = isChosen ? palette.primary : palette.secondaryContent
        return (
          <Pressable
            key={choice}
            role="radio"
            aria-checked={isChosen}
            hitSlop={{ top: 6, bottom: 6 }}
            onPress={() => onChoose(choice)}
            style={[
              styles.choice,
              { borderColor: isChosen ? palette.primary : palette.base_400 },
              isChosen && { backgroundColor: `${palette.primary}14` },
            ]}
          >
            <Icon name={icon} size={14} color={colour} />
            <CommonTypography variant="small" fontFamily="Medium" textStyle={{ color: colour }}>
              {t(`createPost.visibility.${name}`)}
            </CommonTypography>
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    minHeight: 32,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: 16,
  },
})
