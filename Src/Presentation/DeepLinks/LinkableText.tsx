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

/** Whose a long host is stands at its end. */
const lastPart = (host: string) =>
  host.length > LONGEST_HOST ? `…${host.slice(-LONGEST_HOST)}` : host

interface LinkableTextProps {
  text: string | null | undefined
  /** Counts only while `expandable` is off. */
  numberOfLines?: number
  textStyle?: StyleProp<TextStyle>
  linkColor?: string
  hashtagColor?: string
  onLongPress?(): void
  /** On a phone a link keeps its presses to itself, also the long ones, and so does a folded text. */
  onLinkLongPress?(): void
  /** A press of that kind begins. */
  onLinkPressIn?(): void
  /** What lies around has taken a press on a link for a long one. */
  isHeld?(): boolean
  /** Telephone numbers and mail addresses are links too. */
  hasContacts?: boolean
  /** Shows the first 120 characters of a longer text until the person asks for the rest. */
  expandable?: boolean
  /** The person has come to read it: it begins with all of it. */
  isOpenAtFirst?: boolean
}

/** What people wrote, with its addresses to open and its hashtags in colour. */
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
    // Before a call or a letter the phone shows whom it is for.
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
  // The words at the end are too small for a finger: all of the text unfolds itself.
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
