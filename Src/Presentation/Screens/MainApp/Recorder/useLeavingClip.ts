import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffectEvent } from 'react'
import { type FeelsClipParams, useAppNavigation } from '@/Core/Navigation/routes'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { onBack } from '@/Platform/touch/back'
import { useTranslation } from '@/Presentation/Translations/translator'
import { forgetKeptClip } from '@/Services/Dodar/keptClip'

/** One press throws no recording away. A video from the gallery is still there. */
export function useLeavingClip({ importSource }: FeelsClipParams): () => void {
  const navigation = useAppNavigation()
  const { t } = useTranslation()
  const leave = async () => {
    if (importSource === 'camera') {
      const [title, message] = [t('recorder.discardTitle'), t('recorder.discard')]
      if (!(await askToConfirm(title, message, t('recorder.discardYes'), true))) return
      forgetKeptClip({ throwAway: true })
    }
    navigation.goBack()
  }
  const leaveByButton = useEffectEvent(leave)
  useFocusEffect(
    useCallback(
      () =>
        onBack(() => {
          void leaveByButton()
          return true
        }),
      [],
    ),
  )
  return leave
}
