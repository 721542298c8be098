import { useState } from 'react'
import type { StyleProp, TextStyle } from 'react-native'
import { Text } from 'react-native'
import { withoutPiles } from '@/Core/shortText'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { openOutside } from '@/Platform/otherApps/links'
import { closeWhatLiesOnTop } from '@/Platform/touch/back'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { requireSignIn } from '@/Presentation/Relations/act'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { faceOf } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { withContacts } from './contactSpans'
import { fewSpans, firstSpans, hostOf, linkSpans } from './linkSpans'
import { openRoute } from './openRoute'
import { parseDeepLinkUrl } from './parseDeepLinkUrl'

const FOLDED_LENGTH = 120
const LONGEST_HOST = 60

/** Shortens a long host to its end, which tells who owns it. */
const lastPart = (host: string) =>
  host.length > LONGEST_HOST ? `…${host.slice(-LONGEST_HOST)}` : host

interface LinkableTextProps {
  text: string | null | undefined
  /** Ignored if `expandable` is set. */
  numberOfLines?: number
  textStyle?: StyleProp<TextStyle>
  linkColor?: string
  hashtagColor?: string
  onLongPress?(): void
  /** Called on a long press on a link or a folded text: on Android the parent does not get it. */
  onLinkLongPress?(): void
  /** Called when the finger goes down on a link or on a folded text. */
  onLinkPressIn?(): void
  /** Whether this press was a long press: its end must not open a link or unfold the text. */
  isHeld?(): boolean
  /** Turns phone numbers and e-mail addresses into links too. */
  hasContacts?: boolean
  /** Folds a longer text to its first 120 characters until the user unfolds it. */
  expandable?: boolean
  /** With `expandable`: starts unfolded, for screens that people open to read the text. */
  isOpenAtFirst?: boolean
}

/** A text written by users, with links that can be opened and coloured hashtags. */
export function LinkableText({
  text: given,
  numberOfLines,
  textStyle,
  linkColor,
  hashtagColor,
  onLongPress,
  onLinkLongPress,
  onLinkPressIn,
  isHeld,
  hasContacts = false,
  expandable = false,
  isOpenAtFirst = false,
}: LinkableTextProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const [unfolded, setUnfolded] = useState(isOpenAtFirst)
  if (typeof given !== 'string' || !given) return null
  const text = withoutPiles(given)

  const open = async (address: string) => {
    const ownPlace = parseDeepLinkUrl(address)
    if (ownPlace) {
      closeWhatLiesOnTop()
      if (openRoute(ownPlace) || !requireSignIn()) return
    }
    const host = hostOf(address)
    // No confirmation for phone numbers and e-mail addresses: the app that opens shows them first.
    if (!host) return openOutside(address)
    const sure = await askToConfirm(
      t('shared.openLinkTitle'),
      t('shared.openLinkMessage', { host: lastPart(host) }),
      t('shared.openLink'),
    )
    if (sure) await openOutside(address)
  }

  const isLong = expandable && text.length > FOLDED_LENGTH
  const isFolded = isLong && !unfolded
  // A press anywhere on the text unfolds it: "See more" alone is too small for a finger.
  const unfold = () => !isHeld?.() && setUnfolded(true)
  const spans = hasContacts ? withContacts(linkSpans(text)) : linkSpans(text)
  const link = linkColor ?? palette.primaryText
  return (
    <CommonTypography
      textStyle={textStyle}
      numberOfLines={expandable ? undefined : numberOfLines}
      onPressIn={isFolded ? onLinkPressIn : undefined}
      onPress={isFolded ? unfold : undefined}
      onLongPress={onLongPress ?? (isFolded ? onLinkLongPress : undefined)}
    >
      {(isFolded ? firstSpans(spans, FOLDED_LENGTH) : fewSpans(spans)).map(
        ({ kind, text: shown, address }, index) => {
          if (kind === 'plain') return shown
          if (kind === 'hashtag') {
            return (
              <Text key={index} style={{ color: hashtagColor ?? link }}>
                {shown}
              </Text>
            )
          }
          return (
            <Text
              key={index}
              role="link"
              onPressIn={onLinkPressIn}
              onPress={() => address && !isHeld?.() && open(address)}
              onLongPress={onLinkLongPress ?? onLongPress}
              style={{ color: link, textDecorationLine: 'underline' }}
            >
              {shown}
            </Text>
          )
        },
      )}
      {isLong && (isFolded ? '… ' : ' ')}
      {isLong && (
        <Text
          role="button"
          onPress={() => setUnfolded(!unfolded)}
          style={{ color: link, ...faceOf('Medium') }}
        >
          {t(unfolded ? 'shared.seeLess' : 'shared.seeMore')}
        </Text>
      )}
    </CommonTypography>
  )
}
