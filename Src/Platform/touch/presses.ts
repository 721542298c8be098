interface Watcher {
  /** The last press that began inside. */
  inside: unknown
  pressedOutside(): void
}

const watchers = new Set<Watcher>()
let told: unknown

export function watchPresses(watcher: Watcher): () => void {
  watchers.add(watcher)
  return () => {
    watchers.delete(watcher)
  }
}

/** Each window tells its presses, after what lies inside has seen them; an outer one tells them again. */
export function tellPress({ nativeEvent }: { nativeEvent: unknown }): void {
  if (nativeEvent === told) return
  told = nativeEvent
  for (const watcher of [...watchers]) {
    if (watcher.inside !== nativeEvent) watcher.pressedOutside()
  }
}
