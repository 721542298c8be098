import { type ComponentType, useEffect, useState } from 'react'
import { laterCode } from '@/Platform/frame/laterCode'
import { prepareMovement } from '@/Platform/touch/prepareMovement'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { useTranslation } from '@/Presentation/Translations/translator'

const areas: (() => Promise<unknown>)[] = []

/**
 * A screen or navigator, for `getComponent`, whose code is loaded after the start or on its first
 * visit. In a browser the code is a separate file.
 */
export function lazyScreen<Name extends string>(
  load: () => Promise<Record<Name, ComponentType>>,
  name: Name,
): () => ComponentType {
  let arrived: ComponentType | undefined
  const fetch = async () => {
    // Load the rest of the main bundle first, or the screen's code would load it synchronously.
    await laterCode()
    arrived ??= (await load())[name]
    return arrived
  }
  areas.push(fetch)
  // biome-ignore lint/correctness/noComponentHookFactories: called once per screen, not per render
  const Waiting = () => <Late fetch={fetch} />
  let chosen: ComponentType | undefined
  // Always return the same component: another one would remount the open screen.
  return () => {
    chosen ??= arrived ?? Waiting
    return chosen
  }
}

/** No spinner for code that loads faster than this. */
const SLOW_MS = 300

/**
 * Shows a screen once its code has loaded. Not with `Suspense`: React renders suspended components
 * after everything else, which can leave the screen empty for seconds more.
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
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of `tries` fetches again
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

/** Preloads the code of all lazy screens, so that each one opens without waiting. */
export async function loadAreas(): Promise<void> {
  prepareMovement()
  for (const load of areas) await load().catch(() => {})
}
