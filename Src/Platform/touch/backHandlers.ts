const handlers: (() => boolean)[] = []

export function addBackHandler(handler: () => boolean): () => void {
  // A new function each time: the same handler may be registered twice.
  const entry = () => handler()
  handlers.push(entry)
  return () => {
    const index = handlers.indexOf(entry)
    if (index >= 0) handlers.splice(index, 1)
  }
}

export function pressBack(): boolean {
  return [...handlers].reverse().some((handler) => handler())
}
