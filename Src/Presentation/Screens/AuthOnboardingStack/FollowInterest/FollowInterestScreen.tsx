import { useIsFocused } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Picture } from '@/Platform/Picture'
import { StatusBar } from '@/Platform/StatusBar'
import { IC_TARNIVEL_LOGO, OnBoardingLinearBg } from '@/Presentation/Assets/images'
import { CommonButton } from '@/Presentation/Components/CommonButton'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useAppTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ContentCategory } from '@/Services/Categories/ContentCategory'
import { fetchCategories } from '@/Services/Categories/fetchCategories'
import { useBusy } from '../components/useBusy'
import { handleFinish } from './handleFinish'
import { offeredCategories } from './offeredCategories'
import { SingleFollowCard } from './SingleFollowCard'

export function FollowInterestScreen() {
  const { t } = useTranslation('authOnboardingStack')
  const { colors } = useAppTheme()
  const { top, bottom } = useSafeAreaInsets()
  const [categories, setCategories] = useState<ContentCategory[] | null>(null)
  const [picked, setPicked] = useState<string[]>([])
  const [busy, run] = useBusy()
  const finish = () => run(() => handleFinish(picked))

  useEffect(() => {
    fetchCategories().then(
      ({ responseObject }) => setCategories(responseObject ?? []),
      (error) => {
        console.error('Error fetching categories:', error)
        setCategories([])
      },
    )
  }, [])

  const toggle = (name: string) =>
    setPicked((names) =>
      names.includes(name) ? names.filter((other) => other !== name) : [...names, name],
    )

  return (
    <View
      testID="FollowInterestScreen"
      style={[styles.screen, { backgroundColor: colors.base_100 }]}
    >
      {useIsFocused() && <StatusBar icons={colors.dark ? 'light' : 'dark'} />}
      <Picture
        source={OnBoardingLinearBg}
        fit="cover"
        style={[StyleSheet.absoluteFill, colors.dark && styles.faint]}
      />
      <View style={[styles.header, { paddingTop: top + 12 }]}>
        <Picture source={IC_TARNIVEL_LOGO} fit="contain" alt="Tarnivel" style={styles.logo} />
        <Pressable role="button" disabled={busy} onPress={finish} style={styles.skip}>
          <CommonTypography fontFamily="Medium" textStyle={{ color: colors.secondaryContent }}>
            {t('screens.InterestOfRegisteredPerson.content.skip')}
          </CommonTypography>
        </Pressable>
      </View>
      <ScrollView contentContainerStyle={styles.content} showsVerticalScrollIndicator={false}>
        <CommonTypography
          role="heading"
          variant="heading3"
          fontFamily="Bold"
          textStyle={[styles.centred, { color: colors.text1 }]}
        >
          {t('screens.InterestOfRegisteredPerson.content.heading')}
        </CommonTypography>
        <CommonTypography
          textStyle={[styles.centred, styles.subHeading, { color: colors.secondaryContent }]}
        >
          {t('screens.InterestOfRegisteredPerson.content.subHeading')}
        </CommonTypography>
        {categories?.length ? (
          <View style={styles.grid}>
            {offeredCategories(categories).map((category) => (
              <SingleFollowCard
                key={category.id}
                category={category}
                picked={picked.includes(category.name)}
                onPress={() => toggle(category.name)}
              />
            ))}
          </View>
        ) : (
          <View style={styles.notice}>
            {!categories && <ActivityIndicator color={colors.primary} />}
            <CommonTypography textStyle={{ color: colors.secondaryContent }}>
              {t(`screens.InterestOfRegisteredPerson.content.${categories ? 'none' : 'loading'}`)}
            </CommonTypography>
          </View>
        )}
      </ScrollView>
      <CommonButton
        label={t('screens.InterestOfRegisteredPerson.content.actionButton')}
        labelProps={{ fontFamily: 'Medium' }}
        loading={busy}
        disabled={busy}
        onPress={finish}
        buttonStyle={[styles.button, { marginBottom: bottom + 16 }]}
      />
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
  skip: { minWidth: 48, minHeight: 48, alignItems: 'flex-end', justifyContent: 'center' },
  content: { paddingHorizontal: 16, paddingTop: 20, paddingBottom: 24 },
  centred: { textAlign: 'center' },
  subHeading: { marginTop: 8, marginBottom: 24, paddingHorizontal: 8, lineHeight: 24 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 12 },
  notice: { flexDirection: 'row', justifyContent: 'center', gap: 10, paddingTop: 32 },
  button: { marginTop: 12, marginHorizontal: 24 },
})
