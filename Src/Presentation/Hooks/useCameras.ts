import { useCallback, useEffect, useState } from 'react'
import type { CameraInfo } from '@/Platform/camera/Camera.types'
import { cameras } from '@/Platform/camera/cameras'
import { onAppState } from '@/Platform/frame/appState'
import { openAppSettings } from '@/Platform/otherApps/links'
import { askPermission, permission } from '@/Platform/phone/permissions'

type Needed = 'camera' | 'microphone'

interface Cameras {
  /** The camera permission; `undefined`: not known yet. */
  isAllowed?: boolean
  found?: CameraInfo[]
  /** The microphone permission. Without it videos are recorded without sound. */
  hasMicrophone?: boolean
  ask(kind?: Needed): Promise<void>
}

/**
 * For an "Allow" button: asks for the permission, or opens the settings if Android will not ask.
 */
export async function allow(kind: Needed, ask: Cameras['ask']): Promise<void> {
  const before = await permission(kind)
  // Ask even after a permanent refusal: the user may have reset it in the settings.
  await ask(kind)
  if (before === 'blocked' && (await permission(kind)) === 'blocked') await openAppSettings()
}

/**
 * The phone's cameras, as soon as `isWanted`. Asks for the permission once, and checks it again
 * when the user returns to the app, such as from the settings.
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
