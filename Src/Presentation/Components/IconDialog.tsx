/*
 * Shows a title and a message in a card over a dimmed screen, with an icon on a tinted disc. The
 * button, a press beside the card and the back action all call the same `onClose`, so the caller
 * can't tell them apart, and it has to set `visible` to false itself.
 */
import { Pressable, StyleSheet, View } from 'react-native'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { CommonButton } from './CommonButton'
import { CommonTypography } from './CommonTypography'
import { Icon, type IconName } from './Icon'

interface IconDialogProps {
  visible: boolean
  icon: IconName
  /** The brand's when absent. */
  colour?: string
  title: string
  message: string
  /** On the one button. */
  close: string
  /** The button, the ground behind the card or the back button was pressed. */
  onClose(): void
}

/** One thing that the person should know, with a picture for it. */
export function IconDialog(props: IconDialogProps) {
  const { visible, icon, title, message, close, onClose } = props
  const palette = useDravikTheme()
  // Has to be a hex colour of six digits, as the disc appends `1F` to it for about 12% opacity:
  // `#3366CC` becomes `#3366CC1F`. A colour name or a three-digit hex would become invalid there.
  const colour = props.colour ?? palette.primary
  // The backdrop comes before the card and so lies beneath it, as a sibling: a press on the card
  // does not close the dialog. It is kept from screen readers and the tab order because the button
  // does the same.
  return (
    <FullScreen visible={visible} transparent onBack={onClose}>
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
          style={[styles.card, { backgroundColor: surfaceColour(palette) }]}
        >
          <View style={[styles.mark, { backgroundColor: `${colour}1F` }]}>
            <Icon name={icon} size={36} color={colour} />
          </View>
          <CommonTypography
            role="heading"
            variant="subHeading3"
            fontFamily="Bold"
            textStyle={styles.centred}
          >
            {title}
          </CommonTypography>
          <CommonTypography color="secondaryContent" textStyle={styles.centred}>
            {message}
          </CommonTypography>
          <CommonButton label={close} onPress={onClose} buttonStyle={styles.button} />
        </View>
      </View>
    </FullScreen>
  )
}

/**
 * The card fills the width inside the screen's padding up to 360: on a screen 390 wide it gets 390
 * - 48 = 342.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  card: {
    // The focus begins here, not on the button.
    outlineStyle: 'solid',
    outlineWidth: 0,
    alignItems: 'center',
    gap: 12,
    width: '100%',
    maxWidth: 360,
    padding: 24,
    borderRadius: 24,
  },
  mark: { alignItems: 'center', justifyContent: 'center', width: 72, height: 72, borderRadius: 36 },
  centred: { textAlign: 'center', lineHeight: 23 },
  button: { alignSelf: 'stretch', marginTop: 8 },
})
