import icons from '@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Ionicons.ttf'
import bengali from '@fontsource-variable/noto-sans-bengali/files/noto-sans-bengali-bengali-wght-normal.woff2'
import latin from '@fontsource-variable/roboto/files/roboto-latin-wght-normal.woff2'

/** The `fontFamily` for an app font, with fallbacks while it loads and for missing characters. */
export function fontFamily(name: string): string {
  return `${name}, system-ui, sans-serif`
}

const latinLetters = 'U+0000-00FF, U+0131, U+0152-0153, U+2000-206F, U+20AC, U+2122, U+2212'
const bengaliLetters = 'U+0964-0965, U+0980-09FE, U+200C-200D, U+25CC'

// "Roboto" is for texts without a `fontFamily`: React Native for Web's default fonts include it.
const fontWeights = {
  Roboto: '100 900',
  'Roboto-Light': '300',
  'Roboto-Regular': '400',
  'Roboto-Medium': '500',
  'Roboto-SemiBold': '600',
  'Roboto-Bold': '700',
}

// Each file has all weights, and loads when the page first has a character of its range. Where two
// ranges overlap, the later rule wins.
const rules = Object.entries(fontWeights).flatMap(([name, weight]) => [
  fontFaceRule(name, latin, `font-weight: ${weight}; unicode-range: ${latinLetters}`),
  fontFaceRule(name, bengali, `font-weight: ${weight}; unicode-range: ${bengaliLetters}`),
])

// `font-synthesis-weight`: otherwise the browser thickens letters if a style asks for a weight
// bolder than its font.
rules.push(
  fontFaceRule('Ionicons', icons, 'font-display: block'),
  ':root { font-synthesis-weight: none }',
)

const style = document.createElement('style')
style.textContent = rules.join('\n')
document.head.append(style)

function fontFaceRule(family: string, url: string, descriptors: string): string {
  return `@font-face { font-family: "${family}"; src: url("${url}"); font-display: swap; ${descriptors} }`
}
