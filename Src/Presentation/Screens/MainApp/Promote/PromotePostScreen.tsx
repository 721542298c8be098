import type { ReactElement, ReactNode } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { settings } from '@/Core/settings'
import type { Id } from '@/Core/types'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useMoneyFormat } from '@/Presentation/Wallet/useMoneyFormat'
import { loadObstacle, loadPromotion, type Obstacle } from './loadPromotion'
import { PostPicker } from './PostPicker'
import { PromotionForm } from './PromotionForm'

/** Promotes the post with the given id; without an id, the person picks a post first. */
export function PromotePostScreen() {
  const { postId } = useRouteParams<'PromotePostScreen'>() ?? {}
  const { pageId } = useActor()
  if (postId !== undefined) return <Promotion key={postId} postId={postId} />
  return <Frame>{pageId === undefined ? <PostPicker /> : <PagePostPicker pageId={pageId} />}</Frame>
}

/** Checks whether the page can pay before anybody picks a post and fills in the long form. */
function PagePostPicker({ pageId }: { pageId: Id }) {
  const { value, isLoading } = useRecord(`obstacle ${pageId}`, {
    load: () => loadObstacle(pageId),
  })
  if (value?.obstacle) return <ObstacleNotice obstacle={value.obstacle} />
  return isLoading ? <Spinner /> : <PostPicker />
}

function Promotion({ postId }: { postId: Id }) {
  const { t } = useTranslation()
  const promotion = useRecord(`promotion ${postId}`, {
    load: () => loadPromotion(postId),
  })
  const wrapInFrame = (notice: ReactElement) => <Frame>{notice}</Frame>
  return (
    <Loaded
      record={promotion}
      texts={{ failed: t('promote.noPrice'), none: t('promote.post.gone') }}
      wrapNotice={wrapInFrame}
    >
      {(value) =>
        'promotion' in value ? (
          <PromotionForm
            {...value}
            end={<ManagerButton keepsFormOpen />}
            onOutdated={promotion.refetch}
          />
        ) : (
          wrapInFrame(<ObstacleNotice obstacle={value} />)
        )
      }
    </Loaded>
  )
}

function ObstacleNotice({ obstacle }: { obstacle: Obstacle }) {
  const { t } = useTranslation()
  const formatDollars = useMoneyFormat()
  if (obstacle.kind === 'noRight') {
    return (
      <LoadNotice
        icon="lock-closed-outline"
        title={t('promote.noRight')}
        message={t('wallet.noRightMessage')}
      />
    )
  }
  return (
    <LoadNotice
      icon="wallet-outline"
      title={t('promote.noMoney')}
      message={t('promote.noMoneyMessage', {
        balance: formatDollars(obstacle.balance),
        least: formatDollars(obstacle.minimum),
        email: settings.supportEmail,
      })}
    />
  )
}

function Frame({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <ScreenFrame
      name="PromotePostScreen"
      background="cards"
      title={t('promote.title')}
      end={<ManagerButton />}
    >
      {children}
    </ScreenFrame>
  )
}

/**
 * Opens the ad manager. `keepsFormOpen`: opens it on top of the form, as going back to a manager
 * opened earlier would close the form.
 */
function ManagerButton({ keepsFormOpen = false }: { keepsFormOpen?: boolean }) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  return (
    <RoundButton
      icon="megaphone-outline"
      label={t('promote.toManager')}
      size={48}
      onPress={() =>
        keepsFormOpen
          ? navigation.push('AdManagerScreen')
          : navigation.navigate('AdManagerScreen', undefined, { pop: true })
      }
    />
  )
}
