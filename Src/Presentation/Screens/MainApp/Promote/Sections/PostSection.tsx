import { StyleSheet, View } from 'react-native'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Figure, Figures } from '@/Presentation/Components/Cards/Figures'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SinglePost } from '@/Presentation/Post/Card/SinglePost'
import { readEngagement } from '@/Presentation/Post/Engagement/engagement'
import { postInsights } from '@/Presentation/Post/Owner/postInsights'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatStatistic } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdButton, AdPlacement } from '@/Services/Ads/campaign'
import type { FeedItem } from '@/Services/Posts/reading/records'

function postKind({ postTemplateType, images = [] }: FeedItem) {
  if (postTemplateType === 'backgroundPost') return 'background'
  if (postTemplateType === 'feels') return 'video'
  if (postTemplateType === 'flick') return 'flick'
  return images.length > 1 ? 'photos' : images.length ? 'image' : 'other'
}

interface PostSectionProps {
  post: FeedItem
  cta: AdButton
  ctaUrl?: string
  placements: AdPlacement[]
}

/** The promoted post as others will see it, with its figures so far. */
export function PostSection({ post, cta, ctaUrl, placements }: PostSectionProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const ctaLabel = t(`promote.buttons.${cta}`)
  // `0`: the watch time, which is not shown here.
  const { reach, totalEngagement } = postInsights(post, readEngagement(post), 0)
  const promoted = {
    ...post,
    isSponsored: true,
    // Without a campaign id, so that the preview does not count as a view of the ad.
    sponsoredMeta: { ctaKey: cta, ctaLabel: cta === 'NONE' ? null : ctaLabel, ctaUrl },
  }
  return (
    <Card title={t('promote.post.title')}>
      <View>
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {t('promote.post.preview')}
        </CommonTypography>
        <SecondaryText>{t('promote.post.previewText')}</SecondaryText>
      </View>
      <View
        aria-label={t('promote.post.preview')}
        pointerEvents="none"
        style={[styles.preview, { borderColor: palette.base_300 }]}
      >
        <SinglePost post={promoted} isPreview showFollowing={false} showOwnerInsights={false} />
      </View>
      <View style={styles.badges}>
        <Badge tone="quiet" text={t(`promote.post.${postKind(post)}`)} />
        <Badge
          tone="quiet"
          text={placements.map((key) => t(`promote.placements.${key}`)).join(' · ')}
        />
        <Badge text={cta === 'NONE' ? t('promote.noButton') : ctaLabel} />
      </View>
      <Figures>
        <Figure label={t('promote.post.reach')} value={formatStatistic(reach, language)} />
        <Figure
          label={t('promote.post.engagement')}
          value={formatStatistic(totalEngagement, language)}
        />
      </Figures>
    </Card>
  )
}

const styles = StyleSheet.create({
  preview: { borderWidth: 1, borderRadius: 14, overflow: 'hidden' },
  badges: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
})
