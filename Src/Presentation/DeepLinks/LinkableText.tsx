import { useState } from 'react'
import type { StyleProp, TextStyle } from 'react-native'
import { Text } from 'react-native'
import { limitMarks } from '@/Core/shortText'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { openExternalLink } from '@/Platform/otherApps/links'
import { closeOverlays } from '@/Platform/touch/back'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { fontStyle } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { linkContacts } from './contactSpans'
import { hostOf, limitSpans, parseSpans, truncateSpans } from './linkSpans'
import { openRoute } from './openRoute'
import { parseDeepLinkUrl } from './parseDeepLinkUrl'

const FOLDED_LENGTH = 120
const MAX_HOST_LENGTH = 60

/** Shortens a long host to its end, which tells who owns it. */
const shortenHost = (host: string) =>
  host.length > MAX_HOST_LENGTH ? `…${host.slice(-MAX_HOST_LENGTH)}` : host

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
  isLongPress?(): boolean
  /** Turns phone numbers and e-mail addresses into links too. */
  linksPhoneAndEmail?: boolean
  /** Folds a longer text to its first 120 characters until the user unfolds it. */
  expandable?: boolean
  /** With `expandable`: starts unfolded, for screens that people open to read the text. */
  isInitiallyExpanded?: boolean
}

/** A text written by users, with links that can be opened and coloured hashtags. */
export function LinkableText({
  text: rawText,
  numberOfLines,
  textStyle,
  linkColor,
  hashtagColor,
  onLongPress,
  onLinkLongPress,
  onLinkPressIn,
  isLongPress,
  linksPhoneAndEmail = false,
  expandable = false,
  isInitiallyExpanded = false,
}: LinkableTextProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const [unfolded, setUnfolded] = useState(isInitiallyExpanded)
  if (typeof rawText !== 'string' || !rawText) return null
  const text = limitMarks(rawText)

  const openLink = async (url: string) => {
    const route = parseDeepLinkUrl(url)
    if (route) {
      closeOverlays()
      if (openRoute(route) || !requireSignIn()) return
    }
    const host = hostOf(url)
    // No confirmation for phone numbers and e-mail addresses: the app that opens shows them first.
    if (!host) return openExternalLink(url)
    const isConfirmed = await askToConfirm(
      t('shared.openLinkTitle'),
      t('shared.openLinkMessage', { host: shortenHost(host) }),
      t('shared.openLink'),
    )
    if (isConfirmed) await openExternalLink(url)
  }

  const isLong = expandable && text.length > FOLDED_LENGTH
  const isFolded = isLong && !unfolded
  // A press anywhere on the text unfolds it: "See more" alone is too small for a finger.
  const unfold = () => !isLongPress?.() && setUnfolded(true)
  const spans = linksPhoneAndEmail ? linkContacts(parseSpans(text)) : parseSpans(text)
  const defaultColour = linkColor ?? palette.primaryText
  return (
    <CommonTypography
      textStyle={textStyle}
      numberOfLines={expandable ? undefined : numberOfLines}
      onPressIn={isFolded ? onLinkPressIn : undefined}
      onPress={isFolded ? unfold : undefined}
      onLongPress={onLongPress ?? (isFolded ? onLinkLongPress : undefined)}
    >
      {(isFolded ? truncateSpans(spans, FOLDED_LENGTH) : limitSpans(spans)).map(
        ({ kind, text: spanText, url }, index) => {
          if (kind === 'plain') return spanText
          if (kind === 'hashtag') {
            return (
              <Text key={index} style={{ color: hashtagColor ?? defaultColour }}>
                {spanText}
              </Text>
            )
          }
          return (
            <Text
              key={index}
              role="link"
              onPressIn={onLinkPressIn}
              onPress={() => url && !isLongPress?.() && openLink(url)}
              onLongPress={onLinkLongPress ?? onLongPress}
              style={{ color: defaultColour, textDecorationLine: 'underline' }}
            >
              {spanText}
            </Text>
          )
        },
      )}
      {isLong && (isFolded ? '… ' : ' ')}
      {isLong && (
        <Text
          role="button"
          onPress={() => setUnfolded(!unfolded)}
          style={{ color: defaultColour, ...fontStyle('Medium') }}
        >
          {t(unfolded ? 'shared.seeLess' : 'shared.seeMore')}
        </Text>
      )}
    </CommonTypography>
  )
}
