/*
 * Draws a square badge, 16 wide by default, with a translated text for screen readers and a gap of
 * 4 to what stands before it.
 */
import { View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { IC_VERIFIED_BADGE } from '@/Presentation/Assets/images'
import { useTranslation } from '@/Presentation/Translations/translator'

/** The tick after the name of a verified person or page. */
export function VerifiedBadge({ size = 16 }: { size?: number }) {
  const { t } = useTranslation()
  return (
    <View style={{ marginLeft: 4, justifyContent: 'center' }}>
      <Picture
        source={IC_VERIFIED_BADGE}
        fit="contain"
        alt={t('shared.verified')}
        style={{ width: size, height: size }}
      />
    </View>
  )
}
