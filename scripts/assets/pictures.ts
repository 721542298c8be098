/** What is exported from which drawing. Sizes are in points, as large as any screen shows it. */
export interface Still {
  /** Path below `sources`, without its ending. */
  from: string
  /** Path below the app's picture folder, without its ending. */
  to: string
  width: number
  height: number
  fill?: number
  shadow?: boolean
  /** Draws a black line icon in this colour. */
  ink?: string
}

const square = (from: string, to: string, size: number, more: Partial<Still> = {}): Still => ({
  from,
  to,
  width: size,
  height: size,
  ...more,
})

/** The buttons under a post stand in wide boxes beside small labels. */
const postButton = (from: string, to: string) => square(from, to, 36, { fill: 0.68 })

/** These stand on moving pictures of any colour. */
const onVideo = (from: string, to: string, ink = '#fff') =>
  square(from, to, 40, { fill: 0.8, shadow: true, ink })

export const stills: Still[] = [
  square('icons/home', 'Icons/bottomTab/ic_home', 28),
  square('icons/feels', 'Icons/bottomTab/ic_feels', 28),
  square('badges/add-feels', 'Icons/bottomTab/ic_add_feels', 40),
  square('icons/contest', 'Icons/bottomTab/ic_contest', 28),
  square('icons/profile', 'Icons/bottomTab/ic_profile', 28),

  square('icons/search', 'Icons/header/ic_search', 28),
  square('icons/message', 'Icons/header/ic_message', 28),
  square('icons/notification', 'Icons/header/ic_notification', 28),
  square('badges/follow', 'Icons/header/ic-feels-follow', 24),
  square('badges/following', 'Icons/header/ic_feels_followed', 24),

  postButton('icons/love', 'Icons/love-outline-react'),
  postButton('icons/comment', 'Icons/ic-comment'),
  postButton('icons/share', 'Icons/backup-double/ic-share'),
  square('icons/more', 'Icons/3-dot', 24),

  onVideo('icons/love', 'Icons/feels/feels_love'),
  onVideo('badges/love-fill', 'Icons/feels/feels_love_fill'),
  onVideo('icons/comment', 'Icons/feels/feels_comment'),
  onVideo('icons/share', 'Icons/feels/feels_share'),
  square('icons/back', 'Icons/back', 30, { fill: 0.86, shadow: true, ink: '#fff' }),

  square('badges/picture', 'Icons/ic_image', 28),
  square('badges/gallery', 'Icons/createPost/ic_image', 28),
  square('badges/camera', 'Icons/camera', 28),
  square('badges/flick', 'Icons/flick', 28),
  square('badges/calendar', 'Icons/date-picker', 28),
  square('badges/bulb', 'Icons/lightbulb-solid', 28),
  square('badges/verified', 'Icons/verified_badge', 20),
  square('badges/google', 'Icons/bottomTab/google', 24),

  square('flags/en', 'Icons/flags/eng-english', 30),
  square('flags/bn', 'Icons/flags/bn-flag', 30),

  square('brand/icon', 'Icons/app-icon', 120),
  { from: 'brand/logo', to: 'Icons/tarnivel-logo', width: 204, height: 38 },
  { from: 'brand/wordmark', to: 'Icons/text_logo', width: 164, height: 37 },
]
