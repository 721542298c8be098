/** Sets scroll bars and the browser's own form fields to light or dark. */
export function setColourScheme(mode: 'light' | 'dark' | 'system'): void {
  document.documentElement.style.colorScheme = mode === 'system' ? 'light dark' : mode
}
