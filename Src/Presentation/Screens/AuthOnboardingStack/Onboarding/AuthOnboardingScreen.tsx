import { useEffect } from 'react'
import { Animated, StyleSheet } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { storeData } from '@/Core/Storage/storage'
import { useAppDispatch } from '@/Core/Store/store'
import { updateisFirstTime } from '@/Core/Store/userSlice'
import { Picture } from '@/Platform/photos/Picture'
import type { PackagedPicture } from '@/Platform/photos/Picture.types'
import { prepareKeyboard } from '@/Platform/touch/keyboard'
import { AuthOnboarding1, AuthOnboarding2, AuthOnboarding3 } from '@/Presentation/Assets/images'
import { AnimatedToggleButton } from '@/Presentation/Components/Buttons/AnimatedToggleButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { changeLanguage, useTranslation } from '@/Presentation/Translations/translator'
import { FormButton } from '../components/FormButton'
import { WelcomeBackground } from '../components/WelcomeBackground'
import { Pagination } from './Pagination'
import { interpolateSlide, useSlides } from './useSlides'

const PICTURES = [AuthOnboarding1, AuthOnboarding2, AuthOnboarding3]

/** The largest text scale: larger texts would leave no room for the button. */
const MAX_TEXT_SCALE = 1.3

/** When to prepare the keyboard for the next screen: not at once, as that slows down the start. */
const PREPARE_AFTER_MS = 1000

/** The welcome screen, shown to new users until they have pressed its button. */
export function AuthOnboardingScreen() {
  const { t, language } = useTranslation('authOnboardingStack')
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  const navigation = useAppNavigation()
  const dispatch = useAppDispatch()
  const { scrollView, nativeScrollX, jsScrollX, onScroll } = useSlides()

  useEffect(() => {
    const timer = setTimeout(prepareKeyboard, PREPARE_AFTER_MS)
    return () => clearTimeout(timer)
  }, [])

  const getStarted = async () => {
    dispatch(updateisFirstTime(false))
    await storeData({ isFirstTime: false }, 'isFirstTime')
    navigation.navigate('LoginScreen')
  }

  return (
    <WelcomeBackground
      testID="AuthOnboardingScreen"
      corner={
        <AnimatedToggleButton
          active={language === 'en'}
          activeColor={palette.surface4}
          inActiveColor={palette.surface4}
          toggleHandler={() => changeLanguage(language === 'en' ? 'bn' : 'en')}
        />
      }
    >
      {/* The text is the same for all slides: only the pictures scroll. */}
      <CommonTypography
        role="heading"
        variant="heading1"
        fontFamily="Bold"
        maxFontSizeMultiplier={MAX_TEXT_SCALE}
        textStyle={[
          styles.text,
          styles.heading,
          { color: palette.dark ? palette.text1 : palette.text3 },
        ]}
      >
        {t('screens.AuthOnboardingScreen.content.heading')}
      </CommonTypography>
      <CommonTypography
        color="secondaryContent"
        maxFontSizeMultiplier={MAX_TEXT_SCALE}
        textStyle={styles.text}
      >
        {t('screens.AuthOnboardingScreen.content.subHeading')}
      </CommonTypography>
      <Animated.ScrollView
        ref={scrollView}
        testID="onboarding-slides"
        horizontal
        pagingEnabled
        bounces={false}
        overScrollMode="never"
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={onScroll}
        style={styles.slides}
      >
        {PICTURES.map((picture, index) => (
          <Slide key={picture} picture={picture} index={index} scrollX={nativeScrollX} />
        ))}
      </Animated.ScrollView>
      <Pagination count={PICTURES.length} scrollX={jsScrollX} />
      <FormButton
        label={t('screens.AuthOnboardingScreen.content.getStarted')}
        onPress={getStarted}
        style={[styles.button, { marginBottom: bottom + 28 }]}
      />
    </WelcomeBackground>
  )
}

interface SlideProps {
  picture: PackagedPicture
  index: number
  /** How far the slides are scrolled, in points. */
  scrollX: Animated.Value
}

/** A picture that shrinks and fades while it is scrolled out of view. */
function Slide({ picture, index, scrollX }: SlideProps) {
  const { RWidth: width, Rp } = useResponsiveSize()
  const scrollStyle = {
    opacity: interpolateSlide(scrollX, { index, width, inView: 1, outOfView: 0.2 }),
    transform: [{ scale: interpolateSlide(scrollX, { index, width, inView: 1, outOfView: 0.82 }) }],
  }
  return (
    <Animated.View style={[styles.slide, { width }, scrollStyle]}>
      <Picture source={picture} fit="contain" style={[styles.picture, { width: Rp(852) }]} />
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  slides: { flex: 1 },
  slide: { flexGrow: 1, alignItems: 'center' },
  text: { textAlign: 'center', paddingHorizontal: 24 },
  heading: { marginTop: 36, marginBottom: 10 },
  picture: { flex: 1, marginVertical: 16 },
  button: { marginTop: 28, marginHorizontal: 24 },
})
