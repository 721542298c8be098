/** Deletes only the cookies that scripts can see. */
export function clearCookies(): void {
  for (const cookie of document.cookie.split(';')) {
    // biome-ignore lint/suspicious/noDocumentCookie: `cookieStore` exists only on secure pages
    document.cookie = `${cookie.split('=')[0]}=; path=/; max-age=0`
  }
}
