import { useEffect, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { resolveImageUrl } from '@/Core/Network/addresses'
import { afterFirstContent } from '@/Core/Session/startUp'
import { currentToken, useHasSession } from '@/Core/Session/token'
import { useTypedSelector } from '@/Core/Store/store'
import type { CurrentUserProfile } from '@/Core/types'
import { Picture } from '@/Platform/photos/Picture'
import { IC_IMAGE } from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { fetchMe } from '@/Services/Users/currentUser'

const pictureOf = (person?: CurrentUserProfile | null): string =>
  resolveImageUrl(
    person?.image ??
      person?.profile_image ??
      person?.photo_url ??
      person?.avatar_url ??
      person?.avatar,
  )

/** The picture of whom the person acts as; of themselves the stored one until the server answers. */
function useOwnPicture(): string {
  const { activeProfile } = useActiveProfile()
  const hasSession = useHasSession()
  const user = useTypedSelector((state) => state.user.user)
  const [fetched, setFetched] = useState<CurrentUserProfile>()
  const isPerson = activeProfile.type === 'personal'

  useEffect(() => {
    if (!hasSession || !isPerson) return
    let isCurrent = true
    const stopWaiting = afterFirstContent(async () => {
      const reply = await fetchMe(currentToken()).catch(() => undefined)
      if (isCurrent && reply?.success) setFetched(reply.responseObject)
    })
    return () => {
      isCurrent = false
      stopWaiting()
    }
  }, [hasSession, isPerson])

  if (activeProfile.type === 'page') return resolveImageUrl(activeProfile.page.image)
  return pictureOf(fetched ?? user)
}

/** The row that reads like an empty text field and leads to the composer. */
export function CreatePostButtonCard() {
  const palette = useDravikTheme()
  const { OrientationRS: rs, primaryHorizontalGap } = useResponsiveSize()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const picture = useOwnPicture()
  const round = (size: number) => ({ width: rs(size), height: rs(size), borderRadius: rs(size) })
  const compose = () => navigation.navigate('CreatePostStack')
  return (
    <Pressable
      tabIndex={-1}
      onPress={compose}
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
      >
        {picture ? (
          <Picture source={picture} recycleKey={picture} style={round(50)} />
        ) : (
          <View style={[styles.centred, round(50), { backgroundColor: `${palette.primary}25` }]}>
            <Icon name="person" size={rs(26)} color={palette.primary} />
          </View>
        )}
      </Pressable>
      <Pressable
        role="button"
        aria-label={t('feed.newPost')}
        onPress={compose}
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
        onPress={compose}
        style={({ pressed }) => [
          styles.centred,
          round(40),
          { backgroundColor: '#E0F2FE' },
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
