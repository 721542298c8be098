import type { ReactNode } from 'react'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import type { Id } from '@/Core/types'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useTranslation } from '@/Presentation/Translations/translator'
import { loadPromotion } from './loadPromotion'
import { PostPicker } from './PostPicker'
import { PromotionForm } from './PromotionForm'

/** Promotes a post: the one that was named, or one that the person picks first. */
export function PromotePostScreen() {
  const { postId } = useRouteParams<'PromotePostScreen'>() ?? {}
  if (postId !== undefined) return <Promotion key={postId} postId={postId} />
  return (
    <Frame>
      <PostPicker />
    </Frame>
  )
}

function Promotion({ postId }: { postId: Id }) {
  const { t } = useTranslation()
  const { value, problem, refresh, isMissing } = useRecord(`promotion ${postId}`, {
    load: () => loadPromotion(postId),
  })
  if (value?.mayPay) return <PromotionForm {...value} end={<ManagerButton />} />
  return (
    <Frame>
      {value ? (
        <LoadNotice
          icon="lock-closed-outline"
          title={t('promote.noRight')}
          message={t('wallet.noRightMessage')}
        />
      ) : isMissing ? (
        <LoadNotice title={t('promote.post.gone')} />
      ) : problem ? (
        <LoadNotice title={t('promote.noPrice')} problem={problem} onRetry={refresh} />
      ) : (
        <Spinner />
      )}
    </Frame>
  )
}

function Frame({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <ScreenFrame
      name="PromotePostScreen"
      ground="cards"
      title={t('promote.title')}
      end={<ManagerButton />}
    >
      {children}
    </ScreenFrame>
  )
}

function ManagerButton() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  return (
    <RoundButton
      icon="megaphone-outline"
      label={t('promote.toManager')}
      size={48}
      onPress={() => navigation.navigate('AdManagerScreen', undefined, { pop: true })}
    />
  )
}
