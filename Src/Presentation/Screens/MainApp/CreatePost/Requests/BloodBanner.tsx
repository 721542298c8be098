/*
 * Draws a banner for a blood request from the details typed so far, putting a fallback text
 * wherever a value is missing. It has no state, so it follows the form with each render. Whether
 * there is a photo decides the rest: with one, the banner shows it darkened behind the texts and
 * offers a remove button; without one, it shows a prompt to add a photo. Both actions are passed
 * up to the caller.
 */
import { Pressable, StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { PostCategoryMetadata } from '@/Services/Posts/reading/requestDetails'

/**
 * `photoPreviewUri` is compared with undefined and not tested for truth, so any string counts as a
 * photo, even one that gives no picture. The remove button is therefore still there for a photo
 * that has no preview.
 */
interface BloodBannerProps {
  details: PostCategoryMetadata
  photoPreviewUri?: string
  onAddPhotoPress(): void
  onRemovePhotoPress(): void
}

/** Previews the most important values of the form, over the photo if there is one. */
export function BloodBanner({
  details,
  photoPreviewUri: photo,
  onAddPhotoPress,
  onRemovePhotoPress,
}: BloodBannerProps) {
  const { t, language } = useTranslation()
  const { bloodGroup, patientName, hospitalName, location, urgency, units } = details
  // Uses `||` and not `??` because a field that was cleared or holds just spaces trims to an empty
  // text, which must also give way to the fallback.
  const patientAndHospital = [
    patientName?.trim() || t('createPost.forms.blood.patientFallback'),
    hospitalName?.trim() || t('createPost.forms.blood.hospitalFallback'),
  ]
  // Always at least 1, whatever has been typed. Missing or unreadable units become NaN and '0'
  // becomes 0, and both are replaced by 1; '-2' is raised to 1 by `Math.max`; '3' stays 3.
  const count = Math.max(1, Number(units) || 1)
  const bags = t('createPost.forms.blood.bagsNeeded', { count: formatDigits(count, language) })
  // Later children are drawn on top, so the order is photo, shade, then texts and buttons. The
  // shade moved below them would darken the texts and lie over the buttons. It has a colour only
  // with a photo, where it keeps the light texts readable; the plain red background needs none.
  // The urgency tag is left out until a value is chosen, and the title asks for the missing
  // information until there is a blood group.
  return (
    <View style={styles.banner}>
      {photo !== undefined && <Picture source={photo} style={StyleSheet.absoluteFill} />}
      <View style={[StyleSheet.absoluteFill, photo !== undefined && styles.shade]} />
      <View style={styles.line}>
        <Tag text={t('createPost.specialPost.bloodNeeded')} hasHeart />
        <View style={styles.end}>
          {urgency && <Tag text={t(`createPost.forms.blood.urgency.${urgency}`)} />}
          {photo !== undefined && (
            <Pressable
              role="button"
              aria-label={t('createPost.forms.blood.removePhoto')}
              hitSlop={8}
              onPress={onRemovePhotoPress}
              style={({ pressed }) => [styles.remove, pressed && styles.pressed]}
            >
              <Icon name="close" size={18} color="white" />
            </Pressable>
          )}
        </View>
      </View>
      {photo === undefined && (
        <Pressable
          role="button"
          onPress={onAddPhotoPress}
          style={({ pressed }) => [styles.prompt, pressed && styles.pressed]}
        >
          <Icon name="water-outline" size={28} color="white" />
          <View style={styles.promptTexts}>
            <CommonTypography variant="semiRegular" fontFamily="Medium" color="on_primary">
              {t('createPost.forms.blood.bannerAddPhoto')}
            </CommonTypography>
            <CommonTypography variant="small" color="on_primary">
              {t('createPost.forms.blood.bannerHint')}
            </CommonTypography>
          </View>
        </Pressable>
      )}
      <View style={styles.texts}>
        <CommonTypography variant="subHeading3" fontFamily="Bold" color="on_primary">
          {bloodGroup
            ? t('createPost.forms.blood.bloodRequestTitle', { bloodGroup })
            : t('createPost.forms.blood.previewMissing')}
        </CommonTypography>
        <CommonTypography variant="semiRegular" numberOfLines={1} color="on_primary">
          {patientAndHospital.join(' • ')}
        </CommonTypography>
        <CommonTypography variant="small" numberOfLines={1} color="on_primary">
          {`${bags} • ${location?.trim() || t('createPost.forms.blood.locationFallback')}`}
        </CommonTypography>
      </View>
    </View>
  )
}

/**
 * A small label on a dark, half-transparent background, so it can be read on the red banner and on
 * a photo alike. The heart is optional and is left out for the urgency.
 */
function Tag({ text, hasHeart = false }: { text: string; hasHeart?: boolean }) {
  return (
    <View style={styles.tag}>
      {hasHeart && <Icon name="heart" size={14} color="white" />}
      <CommonTypography variant="small" fontFamily="Bold" color="on_primary">
        {text}
      </CommonTypography>
    </View>
  )
}

/**
 * `overflow: 'hidden'` clips the photo and shade, which fill the whole banner, to its rounded
 * corners. The height follows from the width: 320 wide gives 200 high. The remove button is drawn
 * 28 wide, and its `hitSlop` of 8 on each side extends the touch area towards 44.
 */
const styles = StyleSheet.create({
  banner: {
    aspectRatio: 1.6,
    justifyContent: 'space-between',
    padding: 14,
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: '#B4232F',
  },
  shade: { backgroundColor: 'rgba(16, 24, 40, 0.5)' },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 12,
    backgroundColor: 'rgba(0, 0, 0, 0.32)',
  },
  texts: { gap: 3 },
  end: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  remove: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 28,
    height: 28,
    borderRadius: 14,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  prompt: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  promptTexts: { flex: 1 },
  pressed: { opacity: 0.7 },
})
