/** Mount it while the screen has the focus; what lies behind the bar is the screen's own. */
export interface StatusBarProps {
  icons: 'light' | 'dark'
  /** Those of the phone's three buttons, where the foot of the screen is lighter or darker. */
  buttons?: 'light' | 'dark'
}
