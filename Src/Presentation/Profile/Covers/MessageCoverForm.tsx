import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { GradientView } from '@/Platform/look/GradientView'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { createTextCover, GRADIENTS, type Gradient } from '@/Services/Profiles/covers'

interface MessageCoverFormProps {
  isFull: boolean
  onAdd(entry: string): void
}

/** Creates a cover with a short text on a gradient. */
export function MessageCoverForm({ isFull, onAdd }: MessageCoverFormProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const [gradient, setGradient] = useState<Gradient>(GRADIENTS[0])
  const [text, setText] = useState('')
  return (
    <View style={styles.form}>
      <CommonTypography variant="semiRegular" fontFamily="Bold">
        {t('editProfile.background')}
      </CommonTypography>
      <View role="radiogroup" style={styles.gradients}>
        {GRADIENTS.map((choice, index) => {
          const isChosen = choice.id === gradient.id
          return (
            <Pressable
              key={choice.id}
              role="radio"
              aria-checked={isChosen}
              accessibilityLabel={t('editProfile.colours', {
                number: formatDigits(index + 1, language),
              })}
              onPress={() => setGradient(choice)}
              style={[styles.ring, isChosen && { borderColor: palette.primary }]}
            >
              <GradientView colors={choice.colours} horizontal style={styles.chip} />
            </Pressable>
          )
        })}
      </View>
      <TextField
        label={t('editProfile.coverMessage')}
        placeholder={t('editProfile.coverMessageHint')}
        autoCapitalize="sentences"
        maxLength={40}
        value={text}
        onChangeText={setText}
      />
      <SmallButton
        label={t('editProfile.addBackground')}
        icon="add"
        disabled={isFull || !text.trim()}
        onPress={() => {
          onAdd(createTextCover(gradient, text))
          setText('')
        }}
        style={styles.add}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  form: { gap: 10, marginTop: 6 },
  gradients: { flexDirection: 'row', gap: 8 },
  ring: { padding: 3, borderRadius: 14, borderWidth: 2, borderColor: 'transparent' },
  chip: { width: 40, height: 40, borderRadius: 9 },
  add: { minHeight: 44, marginTop: -8 },
})
