import { useAppNavigation } from '@/Core/Navigation/routes'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { copyText, share } from '@/Platform/otherApps/sharing'
import { SheetRow, SheetTitle, useSheetHeight } from '@/Presentation/Components/Rows/SheetRow'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { useTranslation } from '@/Presentation/Translations/translator'
import { postRouteCache } from '@/Services/Posts/lists/postRouteCache'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { postShareLink } from '@/Services/Posts/sending/shareLink'
import { SharedPostPreview } from './SharedPostPreview'
import { sharedPost } from './sharedPost'

export interface ShareSheetProps {
  visible: boolean
  onClose(): void
  post: FeedItem
}

/** Offers to share a post in the feed or through other apps, or to copy its link. */
export function ShareSheet({ visible, onClose, post }: ShareSheetProps) {
  const { t } = useTranslation()
  const heightFor = useSheetHeight()
  const navigation = useAppNavigation()
  const link = postShareLink(post.id, post.postTemplateType)

  const shareToFeed = () => {
    onClose()
    if (requireSignIn()) {
      const postKey = postRouteCache.put(getFeedItemStableKey(post), post)
      navigation.navigate('SharePostScreen', { post: postKey })
    }
  }
  const copyLink = async () => {
    onClose()
    await copyText(link, { title: t('sharing.copiedTitle'), message: t('sharing.copiedMessage') })
  }
  const shareOutside = () => {
    onClose()
    void share({ title: 'Tarnivel', message: link, address: link })
  }

  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      heights={[heightFor(3, 170)]}
      backdrop={0.45}
      testID="share-sheet"
    >
      <SheetScroll showsVerticalScrollIndicator={false}>
        <SheetTitle title={t('sharing.title')} />
        <SharedPostPreview post={sharedPost(post)} />
        <SheetRow
          icon="repeat"
          hasArrow
          label={t('sharing.toFeed')}
          hint={t('sharing.toFeedHint')}
          onPress={shareToFeed}
        />
        <SheetRow
          icon="link"
          label={t('sharing.copyLink')}
          hint={t('sharing.copyLinkHint')}
          onPress={copyLink}
        />
        <SheetRow
          icon="share-social-outline"
          label={t('sharing.more')}
          hint={t('sharing.moreHint')}
          onPress={shareOutside}
        />
      </SheetScroll>
    </Sheet>
  )
}
