import { type ComponentType, lazy, Suspense } from 'react'

const areas: (() => Promise<unknown>)[] = []

/**
 * An area of the app whose code is not part of the start, for `getComponent`. In a browser it is a
 * file of its own.
 */
export function later<Name extends string>(
  load: () => Promise<Record<Name, ComponentType>>,
  name: Name,
): () => ComponentType {
  let arrived: ComponentType | undefined
  const fetch = async () => {
    arrived ??= (await load())[name]
    return { default: arrived }
  }
  areas.push(fetch)
  const Late = lazy(fetch)
  // biome-ignore lint/correctness/noComponentHookFactories: each area is made once, with its navigator
  const Waiting = () => (
    <Suspense>
      <Late />
    </Suspense>
  )
  let chosen: ComponentType | undefined
  // Another component would begin the open screen anew.
  return () => {
    chosen ??= arrived ?? Waiting
    return chosen
  }
}

/** Fetches them while nobody waits, so that each one opens at once. */
export async function loadAreas(): Promise<void> {
  for (const load of areas) await load().catch(() => {})
}
