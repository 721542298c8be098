/** What a text style names as its font. The faces are built into the app (app.json). */
export function fontFace(name: string): string {
  return name
}
