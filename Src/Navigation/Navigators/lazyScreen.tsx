import { type ComponentType, useEffect, useState } from 'react'
import { laterCode } from '@/Platform/frame/laterCode'
import { prepareMovement } from '@/Platform/touch/prepareMovement'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { useTranslation } from '@/Presentation/Translations/translator'

const areas: (() => Promise<unknown>)[] = []

/**
 * An area of the app whose code is not part of the start, for `getComponent`. In a browser it is a
 * file of its own.
 */
export function lazyScreen<Name extends string>(
  load: () => Promise<Record<Name, ComponentType>>,
  name: Name,
): () => ComponentType {
  let arrived: ComponentType | undefined
  const fetch = async () => {
    // The area's own file would need it at once, with nothing else moving until it is there.
    await laterCode()
    arrived ??= (await load())[name]
    return arrived
  }
  areas.push(fetch)
  // biome-ignore lint/correctness/noComponentHookFactories: each area is made once, with its navigator
  const Waiting = () => <Late fetch={fetch} />
  let chosen: ComponentType | undefined
  // Another component would begin the open screen anew.
  return () => {
    chosen ??= arrived ?? Waiting
    return chosen
  }
}

/** What comes sooner needs no sign that it comes. */
const SLOW_MS = 300

/**
 * Not a suspended component: its turn comes after all other drawing, which can leave an area empty
 * for seconds after its code has come.
 */
function Late({ fetch }: { fetch(): Promise<ComponentType> }) {
  const { t } = useTranslation()
  const [Area, setArea] = useState<ComponentType>()
  const [tries, setTries] = useState(1)
  const [hasFailed, setFailed] = useState(false)
  const [isSlow, setSlow] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), SLOW_MS)
    return () => clearTimeout(timer)
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: each try fetches once more
  useEffect(() => {
    fetch().then(
      (component) => setArea(() => component),
      () => setFailed(true),
    )
  }, [fetch, tries])
  if (Area) return <Area />
  if (!hasFailed) return isSlow ? <Spinner /> : null
  const retry = () => {
    setFailed(false)
    setTries(tries + 1)
  }
  return <LoadNotice title={t('shared.notLoaded')} problem="connection" onRetry={retry} />
}

/** Fetches them while nobody waits, so that each one opens at once. */
export async function loadAreas(): Promise<void> {
  prepareMovement()
  for (const load of areas) await load().catch(() => {})
}
