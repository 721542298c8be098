/** Those that the browser shows to scripts. */
export function clearCookies(): void {
  for (const cookie of document.cookie.split(';')) {
    // biome-ignore lint/suspicious/noDocumentCookie: the newer way is there on secure pages alone.
    document.cookie = `${cookie.split('=')[0]}=; path=/; max-age=0`
  }
}
