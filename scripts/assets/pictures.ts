import { readFileSync } from 'node:fs'
import path from 'node:path'
import { authBackground, onboardingBackground } from './backgrounds'
import { onboarding, portrait } from './onboarding'
import { reactionStill, reactions } from './reactions'
import type { Drawing } from './render'

/** An exported picture. Its size in points is the largest at which the app shows it. */
export interface Still extends Drawing {
  /** Path in the app's assets folder, without the file extension. */
  to: string
  /**
   * Pixels per point; 3 by default, enough for the sharpest common phones. There is one file for
   * all densities, because the browser build never loads files with "@2x" in their name.
   */
  density?: number
  /** Keeps all colours. Fewer colours would make the file smaller, but show steps in gradients. */
  smooth?: boolean
}

/** Reads a drawing from the folder `sources`. `colour` replaces black, the colour of line icons. */
const readSource = (name: string, colour = '#000') =>
  readFileSync(path.join(__dirname, 'sources', `${name}.svg`), 'utf8').replaceAll(
    '"#000"',
    `"${colour}"`,
  )

const square = (svg: string, to: string, size: number, options: Partial<Still> = {}): Still => ({
  svg,
  to,
  width: size,
  height: size,
  ...options,
})

const icon = (name: string, to: string, size = 28) => square(readSource(name), to, size)

/**
 * Icon of a button under a post. Padded, as the buttons show it in a wide box next to a small
 * label.
 */
const postButton = (name: string, to: string) =>
  square(readSource(name), to, 36, { relativeSize: 0.68 })

/** An icon with a shadow, to be visible on any video. Line icons become white. */
const videoIcon = (name: string, to: string, size = 40) =>
  square(readSource(name, '#fff'), to, size, { relativeSize: 0.8, shadow: true })

const onboardingFolder = 'Images/Screens/AuthOnboardingStack'

export const stills: Still[] = [
  icon('icons/home', 'Icons/bottomTab/ic_home'),
  icon('icons/feels', 'Icons/bottomTab/ic_feels'),
  icon('badges/add-feels', 'Icons/bottomTab/ic_add_feels', 40),
  icon('icons/contest', 'Icons/bottomTab/ic_contest'),
  icon('icons/profile', 'Icons/bottomTab/ic_profile'),

  icon('icons/search', 'Icons/header/ic_search'),
  icon('icons/message', 'Icons/header/ic_message'),
  icon('icons/notification', 'Icons/header/ic_notification'),
  icon('badges/follow', 'Icons/header/ic-feels-follow', 24),
  icon('badges/following', 'Icons/header/ic_feels_followed', 24),

  postButton('icons/love', 'Icons/love-outline-react'),
  postButton('icons/comment', 'Icons/ic-comment'),
  postButton('icons/share', 'Icons/backup-double/ic-share'),
  icon('icons/more', 'Icons/3-dot', 24),

  videoIcon('icons/love', 'Icons/feels/feels_love'),
  videoIcon('badges/love-fill', 'Icons/feels/feels_love_fill'),
  videoIcon('icons/comment', 'Icons/feels/feels_comment'),
  videoIcon('icons/share', 'Icons/feels/feels_share'),
  videoIcon('icons/back', 'Icons/back', 30),

  icon('badges/picture', 'Icons/ic_image'),
  icon('badges/gallery', 'Icons/createPost/ic_image'),
  icon('badges/camera', 'Icons/camera'),
  icon('badges/flick', 'Icons/flick'),
  icon('badges/calendar', 'Icons/date-picker'),
  icon('badges/bulb', 'Icons/lightbulb-solid'),
  icon('badges/verified', 'Icons/verified_badge', 20),
  icon('badges/google', 'Icons/bottomTab/google', 24),

  icon('flags/en', 'Icons/flags/eng-english', 30),
  icon('flags/bn', 'Icons/flags/bn-flag', 30),

  icon('brand/icon', 'Icons/app-icon', 120),
  { svg: readSource('brand/logo'), to: 'Icons/tarnivel-logo', width: 204, height: 38 },
  { svg: readSource('brand/wordmark'), to: 'Icons/text_logo', width: 164, height: 37 },

  ...reactions.map((reaction) =>
    square(reactionStill(reaction), `Icons/reaction/${reaction.still}`, 28),
  ),

  ...Object.entries(onboarding).map(([name, svg]) => ({
    svg,
    to: `${onboardingFolder}/AuthOnboarding/${name}`,
    width: 330,
    height: 300,
  })),
  square(portrait, `${onboardingFolder}/ProfileSetup/demo_profile_boy`, 120),
  { svg: authBackground, to: 'Backgrounds/AuthBg', width: 360, height: 780 },
  {
    svg: onboardingBackground,
    to: 'Backgrounds/OnBoardingLinearBg',
    width: 360,
    height: 780,
    density: 0.5,
    smooth: true,
  },

  // For the Android project and the web page only: the app itself never loads these.
  square(readSource('brand/icon'), 'Launcher/icon', 512, { density: 2 }),
  square(readSource('brand/ground'), 'Launcher/adaptive-ground', 432, { density: 1 }),
  square(readSource('brand/glyph'), 'Launcher/adaptive-glyph', 432, {
    density: 1,
    relativeSize: 0.68,
  }),
  square(readSource('brand/mark'), 'Launcher/favicon', 32),
  square(readSource('brand/icon'), 'Launcher/ic_notification', 192, { density: 1 }),
  { svg: readSource('brand/logo'), to: 'Launcher/splash', width: 240, height: 240, density: 4 },
]
