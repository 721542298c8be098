import { Pressable, StyleSheet } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import { IC_IMAGE } from '@/Presentation/Assets/images'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

/** The row that looks like an empty text field and opens the composer. */
export function CreatePostButtonCard() {
  const palette = useDravikTheme()
  const { OrientationRS: rs, primaryHorizontalGap } = useResponsiveSize()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { image: picture } = useActor()
  const circleStyle = (size: number) => ({
    width: rs(size),
    height: rs(size),
    borderRadius: rs(size),
  })
  const openComposer = () => navigation.navigate('CreatePostStack')
  return (
    <Pressable
      tabIndex={-1}
      onPress={openComposer}
      style={[
        styles.row,
        {
          gap: rs(12),
          paddingHorizontal: primaryHorizontalGap,
          paddingVertical: rs(10),
          backgroundColor: surfaceColour(palette),
        },
      ]}
    >
      <Pressable
        role="button"
        aria-label={t('feed.ownProfile')}
        onPress={() => navigation.navigate('DashboardStack', { screen: 'ProfileScreen' })}
        style={[
          styles.centred,
          circleStyle(50),
          !picture && { backgroundColor: `${palette.primary}25` },
        ]}
      >
        {picture ? (
          <Picture source={picture} recycleKey={picture} style={circleStyle(50)} />
        ) : (
          <Icon name="person" size={rs(26)} color={palette.primary} />
        )}
      </Pressable>
      <Pressable
        role="button"
        onPress={openComposer}
        style={({ pressed }) => [
          styles.prompt,
          { backgroundColor: palette.base_300, borderColor: palette.base_300 },
          pressed && styles.pressed,
        ]}
      >
        <CommonTypography
          variant="small"
          numberOfLines={1}
          textStyle={{ color: palette.dark ? 'white' : palette.text5 }}
        >
          {t('createPost.placeholders.default')}
        </CommonTypography>
      </Pressable>
      <Pressable
        role="button"
        aria-label={t('feed.newPhotoPost')}
        onPress={openComposer}
        style={({ pressed }) => [
          styles.centred,
          circleStyle(40),
          { backgroundColor: palette.dark ? '#123448' : '#E0F2FE' },
          pressed && styles.pressed,
        ]}
      >
        <Picture source={IC_IMAGE} fit="contain" style={{ width: rs(20), height: rs(25) }} />
      </Pressable>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  centred: { alignItems: 'center', justifyContent: 'center' },
  prompt: {
    flex: 1,
    justifyContent: 'center',
    height: 40,
    paddingHorizontal: 16,
    borderWidth: 2,
    borderRadius: 20,
  },
  pressed: { opacity: 0.6 },
})
