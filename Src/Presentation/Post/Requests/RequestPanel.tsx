/*
 * Lays out the panel that both request cards share: a head with badge, titles and chip, then the
 * facts, the viewer's answer, the buttons and any children. The cards decide what to show and pass
 * finished texts, while this code handles layout and colours. The colours of the chip, the facts
 * and the answer go through readableColour, so dark mode swaps them in one place. PanelButtons
 * also serves AcceptedDonorSummary, which the cards pass as children.
 */
import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { DonorRequest } from '@/Services/Donations/donorRequest'

/**
 * A status missing here, such as a pending one, gets the palette's primaryText instead. A colour
 * added here also needs an entry in DARK_COLOURS if it should change in dark mode.
 */
const STATUS_COLOURS: Record<string, string> = { ACCEPTED: '#16A34A', REJECTED: '#DC2626' }

/** Lighter versions of the colours, readable in dark mode. */
const DARK_COLOURS: Record<string, string> = {
  '#16A34A': '#4ADE80',
  '#DC2626': '#F87171',
  '#2563EB': '#93C5FD',
  '#6B7280': '#CBD5E1',
}

interface Fact {
  icon: IconName
  label?: string
  value?: string
  colour?: string
}

interface RequestPanelProps {
  badge: ReactNode
  title: string
  subtitle: string
  /**
   * The colour must be six-digit hex, as the chip's background appends two digits of opacity to
   * it.
   */
  chip?: { label: string; colour: string }
  /**
   * Falsy entries are skipped but keep their place. As the index is the key, the other lines keep
   * their keys when one fact appears or goes.
   */
  facts: (Fact | false | undefined)[]
  /** The status of the viewer's own answer: accepted, rejected or pending. */
  answerStatus?: string
  /**
   * The waiting text covers any status other than the two named ones.
   */
  statusTexts: { ACCEPTED: string; REJECTED: string; waiting: string }
  buttons: PanelButton[]
  children?: ReactNode
}

/** The props that the cards of blood requests and of offers have in common. */
export interface RequestCardProps {
  postId: string
  isOwn: boolean
  localDonationStatus?: string
  acceptedDonors: DonorRequest[]
  openAnswers(): void
}

export interface PanelButton {
  /**
   * Also the React key, so the labels within one row of buttons must differ.
   */
  label: string
  icon?: IconName
  /**
   * Fills the button with its colour and switches the text and icon to on_primary; otherwise only
   * border, text and icon are coloured.
   */
  isMain?: boolean
  /** Replaces the brand colour. */
  colour?: string
  onPress(): void
}

/** A summary of the request or offer in a post, with buttons. */
export function RequestPanel(props: RequestPanelProps) {
  const { badge, title, subtitle, chip, facts, answerStatus, statusTexts, buttons, children } =
    props
  const palette = useDravikTheme()
  // Looks the colour up by its exact text, capitals included, and returns it unchanged in light
  // mode or when the table has no entry. In dark mode #16A34A becomes #4ADE80.
  const readableColour = (colour: string) => (palette.dark && DARK_COLOURS[colour]) || colour
  // ACCEPTED in dark mode gives #4ADE80, and the status background becomes #4ADE8020, the same
  // colour at about 13% opacity.
  const statusColour = readableColour(STATUS_COLOURS[answerStatus ?? ''] ?? palette.primaryText)
  const chipColour = chip && readableColour(chip.colour)
  const faint = { color: palette.secondaryContent }
  return (
    <View style={[styles.panel, { backgroundColor: `${palette.primary}14` }]}>
      <View style={styles.head}>
        <View style={[styles.badge, { backgroundColor: palette.primary }]}>{badge}</View>
        <View style={styles.texts}>
          <CommonTypography fontFamily="Bold" numberOfLines={2}>
            {title}
          </CommonTypography>
          <CommonTypography variant="semiRegular" numberOfLines={1} textStyle={faint}>
            {subtitle}
          </CommonTypography>
        </View>
        {chip && (
          <View style={[styles.chip, { backgroundColor: `${chipColour}20` }]}>
            <CommonTypography variant="small" fontFamily="Bold" textStyle={{ color: chipColour }}>
              {chip.label}
            </CommonTypography>
          </View>
        )}
      </View>
      <View style={styles.facts}>
        {facts.map(
          (fact, index) =>
            fact && (
              <FactLine key={index} {...fact} colour={fact.colour && readableColour(fact.colour)} />
            ),
        )}
      </View>
      {!!answerStatus && (
        <View style={[styles.status, { backgroundColor: `${statusColour}20` }]}>
          <CommonTypography
            variant="semiRegular"
            fontFamily="Bold"
            textStyle={{ color: statusColour }}
          >
            {statusTexts[answerStatus as 'ACCEPTED'] ?? statusTexts.waiting}
          </CommonTypography>
        </View>
      )}
      <PanelButtons buttons={buttons} />
      {children}
    </View>
  )
}

/**
 * The value is nested in the label's text, so both wrap as one within two lines. It is bold after
 * a label and regular when it stands alone, as the location does in both cards. The colour arrives
 * already adapted to dark mode.
 */
function FactLine({ icon, label, value, colour }: Fact) {
  const palette = useDravikTheme()
  const colourStyle = colour ? { color: colour } : undefined
  return (
    <View style={styles.fact}>
      <Icon name={icon} size={16} color={colour ?? palette.secondaryContent} />
      <CommonTypography
        variant="semiRegular"
        numberOfLines={2}
        textStyle={[styles.grow, colourStyle]}
      >
        {label && `${label}: `}
        <CommonTypography
          variant="semiRegular"
          fontFamily={label ? 'Bold' : 'Regular'}
          textStyle={colourStyle}
        >
          {value}
        </CommonTypography>
      </CommonTypography>
    </View>
  )
}

/**
 * The buttons share the width of the row equally. A button's own colour is used as given, without
 * the dark-mode swap that chips and facts get.
 */
export function PanelButtons({ buttons }: { buttons: PanelButton[] }) {
  const palette = useDravikTheme()
  return (
    <View style={styles.buttons}>
      {buttons.map(({ label, icon, isMain, colour, onPress }) => (
        <Pressable
          key={label}
          role="button"
          onPress={onPress}
          style={({ pressed }) => [
            styles.button,
            { borderColor: colour ?? palette.primary },
            isMain && { backgroundColor: colour ?? palette.primary },
            pressed && styles.pressed,
          ]}
        >
          {icon && (
            <Icon
              name={icon}
              size={18}
              color={isMain ? palette.on_primary : (colour ?? palette.primaryText)}
            />
          )}
          <CommonTypography
            variant="semiRegular"
            fontFamily="Medium"
            textStyle={[
              styles.label,
              { color: isMain ? palette.on_primary : (colour ?? palette.primaryText) },
            ]}
          >
            {label}
          </CommonTypography>
        </Pressable>
      ))}
    </View>
  )
}

/**
 * The badge is a circle because its radius of 22 is half its side of 44.
 */
const styles = StyleSheet.create({
  panel: { gap: 12, marginTop: 12, marginHorizontal: 16, padding: 14, borderRadius: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 44,
    height: 44,
    borderRadius: 22,
  },
  texts: { flex: 1, gap: 2 },
  chip: { paddingVertical: 4, paddingHorizontal: 8, borderRadius: 8 },
  facts: { gap: 8 },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  grow: { flex: 1 },
  status: { alignItems: 'center', padding: 10, borderRadius: 12 },
  buttons: { flexDirection: 'row', gap: 8 },
  button: {
    flex: 1,
    flexDirection: 'row',
    gap: 8,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 44,
    paddingHorizontal: 8,
    borderWidth: 1,
    borderRadius: 12,
  },
  label: { textAlign: 'center' },
  pressed: { opacity: 0.7 },
})
