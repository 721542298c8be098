/** Scroll bars and the browser's own fields. */
export function setSystemMode(mode: 'light' | 'dark' | 'system'): void {
  document.documentElement.style.colorScheme = mode === 'system' ? 'light dark' : mode
}
