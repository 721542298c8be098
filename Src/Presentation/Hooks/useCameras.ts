import { useCallback, useEffect, useState } from 'react'
import type { CameraInfo } from '@/Platform/camera/Camera.types'
import { cameras } from '@/Platform/camera/cameras'
import { onAppState } from '@/Platform/frame/appState'
import { openAppSettings } from '@/Platform/otherApps/links'
import { askPermission, permission } from '@/Platform/phone/permissions'

type Needed = 'camera' | 'microphone'

interface Cameras {
  /** Nothing while it is not known yet. */
  isAllowed?: boolean
  found?: CameraInfo[]
  /** Whether videos may have a sound of their own. */
  hasMicrophone?: boolean
  ask(kind?: Needed): Promise<void>
}

/** What a button "Allow" does: where the system shows no question any more, only its settings help. */
export async function allow(kind: Needed, ask: Cameras['ask']): Promise<void> {
  const before = await permission(kind)
  // The settings may have it ask again.
  await ask(kind)
  if (before === 'blocked' && (await permission(kind)) === 'blocked') await openAppSettings()
}

/**
 * The cameras of the phone, once the person needs them. Asks for the permission once by itself, and
 * looks again when they come back from the settings.
 */
export function useCameras(isWanted = true): Cameras {
  const [state, setState] = useState<Omit<Cameras, 'ask'>>({})

  const refresh = useCallback(async (answer: ReturnType<typeof permission>) => {
    const isAllowed = (await answer) === 'granted'
    const [found, microphone] = await Promise.all([
      isAllowed ? cameras() : undefined,
      permission('microphone'),
    ])
    setState({ isAllowed, found, hasMicrophone: microphone === 'granted' })
  }, [])

  useEffect(() => {
    if (!isWanted) return
    void refresh(askPermission('camera'))
    return onAppState((appState) => {
      if (appState === 'active') void refresh(permission('camera'))
    })
  }, [refresh, isWanted])
  const ask = async (kind: Needed = 'camera') => {
    await askPermission(kind)
    await refresh(permission('camera'))
  }
  return { ...state, ask }
}
