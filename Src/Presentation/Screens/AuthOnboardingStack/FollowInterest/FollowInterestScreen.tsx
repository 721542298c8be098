import { useEffect, useState } from 'react'
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { type ContentCategory, isSensitive } from '@/Services/Categories/ContentCategory'
import { fetchCategories } from '@/Services/Categories/fetchCategories'
import { FormButton } from '../components/FormButton'
import { WelcomeBackground } from '../components/WelcomeBackground'
import { handleFinish } from './handleFinish'
import { SingleFollowCard } from './SingleFollowCard'

export function FollowInterestScreen() {
  const { t } = useTranslation('authOnboardingStack')
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  const [categories, setCategories] = useState<ContentCategory[] | null>(null)
  const [interests, setInterests] = useState<string[]>([])
  const [busy, runUnlessBusy] = useBusy()
  const finish = () => runUnlessBusy(() => handleFinish(interests))

  useEffect(() => {
    const showCategories = (allCategories: ContentCategory[]) =>
      setCategories(allCategories.filter((category) => !isSensitive(category)))
    fetchCategories().then(showCategories, (error) => {
      console.error('Error fetching categories:', error)
      setCategories([])
    })
  }, [])

  const toggle = (name: string) =>
    setInterests((names) =>
      names.includes(name) ? names.filter((other) => other !== name) : [...names, name],
    )

  return (
    <WelcomeBackground
      testID="FollowInterestScreen"
      corner={
        <Pressable role="button" disabled={busy} onPress={finish} style={styles.skip}>
          <CommonTypography fontFamily="Medium" color="secondaryContent">
            {t('screens.InterestOfRegisteredPerson.content.skip')}
          </CommonTypography>
        </Pressable>
      }
    >
      <ScrollView contentContainerStyle={styles.content} showsVerticalScrollIndicator={false}>
        <CommonTypography
          role="heading"
          variant="heading3"
          fontFamily="Bold"
          color="text1"
          textStyle={styles.centred}
        >
          {t('screens.InterestOfRegisteredPerson.content.heading')}
        </CommonTypography>
        <CommonTypography color="secondaryContent" textStyle={[styles.centred, styles.subHeading]}>
          {t('screens.InterestOfRegisteredPerson.content.subHeading')}
        </CommonTypography>
        {categories?.length ? (
          <View style={styles.grid}>
            {categories.map((category) => (
              <SingleFollowCard
                key={category.id}
                category={category}
                picked={interests.includes(category.name)}
                onPress={() => toggle(category.name)}
              />
            ))}
          </View>
        ) : (
          <View style={styles.notice}>
            {!categories && <ActivityIndicator color={palette.primary} />}
            <CommonTypography color="secondaryContent">
              {t(`screens.InterestOfRegisteredPerson.content.${categories ? 'none' : 'loading'}`)}
            </CommonTypography>
          </View>
        )}
      </ScrollView>
      <FormButton
        label={t('screens.InterestOfRegisteredPerson.content.actionButton')}
        busy={busy}
        onPress={finish}
        style={[styles.button, { marginBottom: bottom + 16 }]}
      />
    </WelcomeBackground>
  )
}

const styles = StyleSheet.create({
  skip: { minWidth: 48, minHeight: 48, alignItems: 'flex-end', justifyContent: 'center' },
  content: { paddingHorizontal: 16, paddingTop: 20, paddingBottom: 24 },
  centred: { textAlign: 'center' },
  subHeading: { marginTop: 8, marginBottom: 24, paddingHorizontal: 8, lineHeight: 24 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 12 },
  notice: { flexDirection: 'row', justifyContent: 'center', gap: 10, paddingTop: 32 },
  button: { marginTop: 12, marginHorizontal: 24 },
})
