/** Render it only while the screen is focused. The screen itself fills the space behind the bar. */
export interface StatusBarProps {
  icons: 'light' | 'dark'
  /** The colour of Android's navigation buttons. Default: that of `icons`. */
  buttons?: 'light' | 'dark'
}
