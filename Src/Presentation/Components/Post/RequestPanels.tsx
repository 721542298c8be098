import { Pressable, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getFeedItemStableKey } from '@/Services/Posts/mapPost'
import type { FeedItem } from '@/Services/Posts/records'
import { CommonTypography } from '../CommonTypography'
import { Icon, type IconName } from '../Icon'

interface RequestPanelsProps {
  post: FeedItem
  isOwn: boolean
}

/** What a post asks for or offers, in short, and the way to the rest. */
export function RequestPanels({ post, isOwn }: RequestPanelsProps) {
  const { t, language } = useTranslation('homeScreen')
  const navigation = useAppNavigation()
  const { blood_request: blood, product_request: product, postCategory } = post
  const common = { postId: getFeedItemStableKey(post), isOwnedActorPost: isOwn }
  return (
    <>
      {blood && (
        <Panel
          icon="water"
          title={[t('createPost.specialPost.bloodNeeded'), blood.blood_group]
            .filter(Boolean)
            .join(' · ')}
          facts={[
            t('createPost.specialPost.bagsNeeded', { count: inDigits(blood.bag_count, language) }),
            blood.hospital_name,
            blood.location,
          ]}
          onDetails={() =>
            navigation.navigate('BloodRequestDetailsScreen', { ...common, bloodRequest: blood })
          }
        />
      )}
      {product && (
        <Panel
          icon={product.type === 'FOOD' ? 'fast-food' : 'cube'}
          title={product.title || t('createPost.specialPost.product')}
          facts={[
            product.is_free
              ? t('createPost.specialPost.priceFree')
              : `৳${inDigits(product.price, language)}`,
            product.condition,
            product.location,
          ]}
          onDetails={() =>
            navigation.navigate('ProductRequestDetailsScreen', {
              ...common,
              productRequest: product,
              postCategory,
            })
          }
        />
      )}
    </>
  )
}

interface PanelProps {
  icon: IconName
  title: string
  facts: (string | undefined)[]
  onDetails(): void
}

function Panel({ icon, title, facts, onDetails }: PanelProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation('homeScreen')
  return (
    <View style={[styles.panel, { backgroundColor: `${palette.primary}14` }]}>
      <View style={styles.head}>
        <View style={[styles.badge, { backgroundColor: palette.primary }]}>
          <Icon name={icon} size={20} color={palette.on_primary} />
        </View>
        <View style={styles.texts}>
          <CommonTypography fontFamily="Bold">{title}</CommonTypography>
          <CommonTypography variant="semiRegular" textStyle={styles.facts}>
            {facts.filter(Boolean).join(' · ')}
          </CommonTypography>
        </View>
      </View>
      <Pressable
        role="button"
        onPress={onDetails}
        style={({ pressed }) => [
          styles.button,
          { borderColor: palette.primary },
          pressed && styles.pressed,
        ]}
      >
        <CommonTypography
          variant="semiRegular"
          fontFamily="Medium"
          textStyle={{ color: palette.primary }}
        >
          {t('createPost.specialPost.viewDetails')}
        </CommonTypography>
      </Pressable>
    </View>
  )
}

const styles = StyleSheet.create({
  panel: { gap: 12, marginTop: 10, marginHorizontal: 16, padding: 14, borderRadius: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 40,
    height: 40,
    borderRadius: 20,
  },
  texts: { flex: 1, gap: 4 },
  facts: { opacity: 0.7 },
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 44,
    borderWidth: 1,
    borderRadius: 12,
  },
  pressed: { opacity: 0.7 },
})
