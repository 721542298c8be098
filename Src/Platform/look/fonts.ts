/** The `fontFamily` for a font of the app. The fonts are built into the app (app.json). */
export function fontFamily(name: string): string {
  return name
}
