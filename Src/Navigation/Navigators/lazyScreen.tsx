import { type ComponentType, useEffect, useState } from 'react'
import { loadLaterCode } from '@/Platform/frame/loadLaterCode'
import { preloadAnimations } from '@/Platform/touch/preloadAnimations'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { useTranslation } from '@/Presentation/Translations/translator'

const screenLoaders: (() => Promise<unknown>)[] = []

/**
 * A screen or navigator, for `getComponent`, whose code is loaded after the start or on its first
 * visit. In a browser the code is a separate file.
 */
export function lazyScreen<Name extends string>(
  load: () => Promise<Record<Name, ComponentType>>,
  name: Name,
): () => ComponentType {
  let loadedScreen: ComponentType | undefined
  const loadScreen = async () => {
    // Load the rest of the main bundle first, or the screen's code would load it synchronously.
    await loadLaterCode()
    loadedScreen ??= (await load())[name]
    return loadedScreen
  }
  screenLoaders.push(loadScreen)
  // biome-ignore lint/correctness/noComponentHookFactories: called once per screen, not per render
  const Loader = () => <ScreenLoader loadScreen={loadScreen} />
  let component: ComponentType | undefined
  // Always return the same component: another one would remount the open screen.
  return () => {
    component ??= loadedScreen ?? Loader
    return component
  }
}

/** No spinner for code that loads faster than this. */
const SLOW_MS = 300

/**
 * Shows a screen once its code has loaded. Not with `Suspense`: React renders suspended components
 * after everything else, which can leave the screen empty for seconds more.
 */
function ScreenLoader({ loadScreen }: { loadScreen(): Promise<ComponentType> }) {
  const { t } = useTranslation()
  const [Screen, setScreen] = useState<ComponentType>()
  const [tries, setTries] = useState(1)
  const [hasFailed, setFailed] = useState(false)
  const [isSlow, setSlow] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), SLOW_MS)
    return () => clearTimeout(timer)
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of `tries` fetches again
  useEffect(() => {
    loadScreen().then(
      (component) => setScreen(() => component),
      () => setFailed(true),
    )
  }, [loadScreen, tries])
  if (Screen) return <Screen />
  if (!hasFailed) return isSlow ? <Spinner /> : null
  const retry = () => {
    setFailed(false)
    setTries(tries + 1)
  }
  return <LoadNotice title={t('shared.notLoaded')} problem="connection" onRetry={retry} />
}

/** Preloads the code of all lazy screens, so that each one opens without waiting. */
export async function preloadScreens(): Promise<void> {
  preloadAnimations()
  for (const load of screenLoaders) await load().catch(() => {})
}
