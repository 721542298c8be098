import { Pressable, StyleSheet, View } from 'react-native'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface IconDialogProps {
  visible: boolean
  icon: IconName
  /** Colour of the icon; by default the brand colour. */
  colour?: string
  title: string
  message: string
  /** A second text, in smaller type. */
  more?: string
  /** A larger title, and a larger circle around the icon: for announcements. */
  isLarge?: boolean
  /** Label of the button. */
  closeLabel: string
  /** Called by the button, a press on the backdrop and the phone's back button. */
  onClose(): void
}

/** A dialog with an icon, a message and a single button that closes it. */
export function IconDialog(props: IconDialogProps) {
  const { visible, icon, title, message, more, isLarge, closeLabel, onClose } = props
  const palette = useDravikTheme()
  const colour = props.colour ?? palette.primary
  return (
    <FullScreen visible={visible} transparent animation="fade" onBack={onClose}>
      <View style={styles.screen}>
        <Pressable
          aria-hidden
          tabIndex={-1}
          onPress={onClose}
          style={[StyleSheet.absoluteFill, styles.backdrop]}
        />
        <View
          role="dialog"
          tabIndex={-1}
          aria-label={title}
          style={[
            styles.card,
            {
              backgroundColor: palette.base_100,
              borderColor: palette.dark ? palette.base_400 : `${palette.primary}26`,
            },
          ]}
        >
          <View
            style={[
              styles.iconCircle,
              isLarge && styles.largeCircle,
              { backgroundColor: `${colour}1F` },
            ]}
          >
            <Icon name={icon} size={36} color={colour} />
          </View>
          <CommonTypography
            role="heading"
            variant={isLarge ? 'subHeading1' : 'subHeading3'}
            fontFamily="Bold"
            textStyle={styles.centred}
          >
            {title}
          </CommonTypography>
          <CommonTypography
            color={more ? undefined : 'secondaryContent'}
            textStyle={[styles.centred, styles.message]}
          >
            {message}
          </CommonTypography>
          {more && (
            <CommonTypography
              variant="semiRegular"
              color="secondaryContent"
              textStyle={[styles.centred, styles.more]}
            >
              {more}
            </CommonTypography>
          )}
          <CommonButton label={closeLabel} onPress={onClose} buttonStyle={styles.button} />
        </View>
      </View>
    </FullScreen>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.55)' },
  card: {
    // Gets the initial focus: hide the focus ring.
    outlineStyle: 'solid',
    outlineWidth: 0,
    alignItems: 'center',
    gap: 12,
    width: '100%',
    maxWidth: 340,
    padding: 28,
    borderWidth: 1,
    borderRadius: 20,
  },
  iconCircle: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 72,
    height: 72,
    borderRadius: 36,
  },
  largeCircle: { width: 80, height: 80, borderRadius: 40 },
  centred: { textAlign: 'center' },
  message: { lineHeight: 23 },
  more: { lineHeight: 20 },
  button: { alignSelf: 'stretch', marginTop: 8 },
})
