import { useIsFocused } from '@react-navigation/native'
import { StyleSheet, View } from 'react-native'
import Animated from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { storeData } from '@/Core/Storage/storage'
import { useAppDispatch } from '@/Core/Store/store'
import { updateisFirstTime } from '@/Core/Store/userSlice'
import { Picture } from '@/Platform/Picture'
import type { PackagedPicture } from '@/Platform/Picture.types'
import { StatusBar } from '@/Platform/StatusBar'
import {
  AuthOnboarding1,
  AuthOnboarding2,
  AuthOnboarding3,
  IC_TARNIVEL_LOGO,
  OnBoardingLinearBg,
} from '@/Presentation/Assets/images'
import { AnimatedToggleButton } from '@/Presentation/Components/AnimatedToggleButton'
import { CommonButton } from '@/Presentation/Components/CommonButton'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useAppTheme } from '@/Presentation/Theme/theme'
import { changeLanguage, useTranslation } from '@/Presentation/Translations/translator'
import { Pagination } from './Pagination'
import { useSlides } from './useSlides'

const PICTURES = [AuthOnboarding1, AuthOnboarding2, AuthOnboarding3]

/** What a person sees who opens the app for the first time. */
export function AuthOnboardingScreen() {
  const { t, language } = useTranslation('authOnboardingStack')
  const { colors } = useAppTheme()
  const { top, bottom } = useSafeAreaInsets()
  const navigation = useAppNavigation()
  const dispatch = useAppDispatch()
  const { list, offset, onScroll } = useSlides()

  const getStarted = async () => {
    dispatch(updateisFirstTime(false))
    await storeData({ isFirstTime: false }, 'isFirstTime')
    navigation.navigate('LoginScreen')
  }

  return (
    <View
      testID="AuthOnboardingScreen"
      style={[styles.screen, { backgroundColor: colors.base_100, paddingTop: top + 12 }]}
    >
      {useIsFocused() && <StatusBar icons={colors.dark ? 'light' : 'dark'} />}
      <Picture
        source={OnBoardingLinearBg}
        fit="cover"
        style={[StyleSheet.absoluteFill, colors.dark && styles.faint]}
      />
      <View style={styles.header}>
        <Picture source={IC_TARNIVEL_LOGO} fit="contain" alt="Tarnivel" style={styles.logo} />
        <AnimatedToggleButton
          active={language === 'en'}
          activeColor={colors.surface4}
          inActiveColor={colors.surface4}
          toggleHandler={() => changeLanguage(language === 'en' ? 'bn' : 'en')}
        />
      </View>
      <Animated.ScrollView
        ref={list}
        horizontal
        pagingEnabled
        bounces={false}
        overScrollMode="never"
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={onScroll}
        style={styles.slides}
      >
        {PICTURES.map((picture) => (
          <Slide key={picture} picture={picture} />
        ))}
      </Animated.ScrollView>
      <Pagination count={PICTURES.length} offset={offset} />
      <CommonButton
        label={t('screens.AuthOnboardingScreen.content.getStarted')}
        labelProps={{ fontFamily: 'Medium' }}
        onPress={getStarted}
        buttonStyle={[styles.button, { marginBottom: bottom + 28 }]}
      />
    </View>
  )
}

function Slide({ picture }: { picture: PackagedPicture }) {
  const { t } = useTranslation('authOnboardingStack')
  const { colors } = useAppTheme()
  const { RWidth, Rp } = useResponsiveSize()
  return (
    <View style={[styles.slide, { width: RWidth }]}>
      <CommonTypography
        variant="heading1"
        fontFamily="Bold"
        textStyle={[styles.text, { color: colors.dark ? colors.text1 : colors.text3 }]}
      >
        {t('screens.AuthOnboardingScreen.content.heading')}
      </CommonTypography>
      <CommonTypography
        textStyle={[
          styles.text,
          styles.subHeading,
          { color: colors.dark ? colors.text3 : colors.text4 },
        ]}
      >
        {t('screens.AuthOnboardingScreen.content.subHeading')}
      </CommonTypography>
      <Picture source={picture} fit="contain" style={[styles.picture, { width: Rp(852) }]} />
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  faint: { opacity: 0.06 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 24,
  },
  logo: { width: 143, height: 30 },
  slides: { flex: 1 },
  slide: { flexGrow: 1, alignItems: 'center', paddingTop: 32 },
  text: { textAlign: 'center', paddingHorizontal: 24 },
  subHeading: { marginTop: 10 },
  picture: { flex: 1, marginVertical: 16 },
  button: { marginTop: 28, marginHorizontal: 24 },
})
