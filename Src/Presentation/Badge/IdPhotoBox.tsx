import { Pressable, StyleSheet } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { Field, type FieldState } from '@/Presentation/Components/Form/Field'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { IdPhoto } from '@/Services/Users/idPhotos'

interface IdPhotoBoxProps extends FieldState {
  label: string
  /** The text in the empty box. */
  placeholder?: string
  photo?: IdPhoto
  /** Set while the photo is being sent: a new one would not be included. */
  disabled?: boolean
  onPress(): void
}

/** A box to choose the photo of one side of an ID; shows the chosen one. */
export function IdPhotoBox(props: IdPhotoBoxProps) {
  const { label, placeholder, photo, disabled, onPress, error, scrollTrigger } = props
  const palette = useDravikTheme()
  return (
    <Field label={label} error={error} scrollTrigger={scrollTrigger}>
      <Pressable
        role="button"
        accessibilityLabel={joinTexts(label, !photo && placeholder)}
        disabled={disabled}
        onPress={onPress}
        style={({ pressed }) => [
          styles.box,
          { borderColor: error ? palette.errorText : palette.line },
          photo && styles.filled,
          (pressed || disabled) && styles.faint,
        ]}
      >
        {photo ? (
          <Picture source={photo.address} alt={label} style={StyleSheet.absoluteFill} />
        ) : (
          <>
            <Icon name="id-card-outline" size={34} color={palette.primary} />
            {placeholder && (
              <CommonTypography
                variant="semiRegular"
                color="secondaryContent"
                textStyle={styles.centred}
              >
                {placeholder}
              </CommonTypography>
            )}
          </>
        )}
      </Pressable>
    </Field>
  )
}

const styles = StyleSheet.create({
  // The proportions of an ID card.
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    aspectRatio: 1.586,
    padding: 12,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderRadius: 14,
    overflow: 'hidden',
  },
  filled: { borderStyle: 'solid' },
  faint: { opacity: 0.6 },
  centred: { textAlign: 'center' },
})
