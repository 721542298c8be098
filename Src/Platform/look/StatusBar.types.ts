/** Mount it while the screen has the focus; what lies behind the bar is the screen's own. */
export interface StatusBarProps {
  icons: 'light' | 'dark'
}
