import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffectEvent, useState } from 'react'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { onBack } from '@/Platform/touch/back'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isEmptyDraft } from '@/Services/Posts/draft'
import type { Composer } from './useComposer'

/** Nothing that was written goes without a question. */
export function useLeaving({ draft, editing, drop }: Composer): () => void {
  const navigation = useAppNavigation()
  const { t } = useTranslation()
  const [opened] = useState(draft)

  const leave = () => {
    const isWorthAsking = draft !== opened && (editing || !isEmptyDraft(draft))
    if (!isWorthAsking) return navigation.goBack()
    const goOn = { text: t('createPost.leave.goOn'), style: 'cancel' } as const
    const discard = {
      text: t('createPost.leave.discard'),
      style: 'destructive',
      onPress() {
        if (!editing) drop()
        navigation.goBack()
      },
    } as const
    if (editing) {
      const [title, message] = [t('createPost.leave.editTitle'), t('createPost.leave.editMessage')]
      return void showAlert(title, message, [goOn, discard])
    }
    const keep = { text: t('createPost.leave.keep'), onPress: () => navigation.goBack() }
    void showAlert(t('createPost.leave.title'), t('createPost.leave.message'), [
      goOn,
      discard,
      keep,
    ])
  }

  const leaveByButton = useEffectEvent(leave)
  useFocusEffect(
    useCallback(
      () =>
        onBack(() => {
          leaveByButton()
          return true
        }),
      [],
    ),
  )
  return leave
}
