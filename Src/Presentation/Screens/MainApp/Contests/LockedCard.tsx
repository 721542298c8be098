import { StyleSheet, View } from 'react-native'
import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { toActivePage } from '@/Services/Profiles/ownProfile'
import type { ContestHosts } from './useContestHosts'

/** Explains to people who cannot host a contest yet what they need for it. */
export function LockedCard({ hosts }: { hosts: ContestHosts }) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { setProfile } = useActiveProfile()
  const { actingPage, restrictedPageName, verifiedPages, isLoading } = hosts
  const openTab = (screen: 'VerifyAccountScreen' | 'CreatePageScreen') => () =>
    navigation.navigate('MainApp', {
      screen: 'DashboardStack',
      params: { screen, initial: false },
    })
  return (
    <Card>
      <View style={styles.why}>
        <Icon name="shield-half-outline" size={44} color={palette.primary} />
        <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.centred}>
          {t('contest.form.lockedTitle')}
        </CommonTypography>
        <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.centred}>
          {t('contest.form.lockedHint')}
        </CommonTypography>
      </View>
      <Requirement
        title={t('contest.form.personalProfile')}
        status={t('contest.form.verificationNeeded')}
      />
      <Requirement
        title={t('contest.form.activePage')}
        status={
          actingPage
            ? t('contest.form.isNotVerified', { page: actingPage.name })
            : restrictedPageName
              ? t('contest.form.noFullAccess', { page: restrictedPageName })
              : t('contest.form.noPageSelected')
        }
      />
      <CommonButton
        label={t('contest.form.verify')}
        leftIcon={<Icon name="shield-checkmark" size={20} color={palette.on_primary} />}
        onPress={openTab('VerifyAccountScreen')}
      />
      <CommonButton
        variant="outline"
        label={t('contest.form.createPage')}
        onPress={openTab('CreatePageScreen')}
      />
      {isLoading && <Spinner />}
      {verifiedPages.length > 0 && (
        <View>
          <CommonTypography role="heading" variant="semiRegular" fontFamily="Bold">
            {t('contest.form.switchTitle')}
          </CommonTypography>
          {verifiedPages.map((page) => {
            const actAsPage = () => setProfile({ type: 'page', page: toActivePage(page) })
            return (
              <View key={page.id} style={styles.page}>
                <PersonRow
                  name={page.name}
                  image={page.image}
                  isVerified
                  line={page.username && `@${page.username.replace(/^@+/, '')}`}
                  end={<SmallButton label={t('contest.form.switch')} onPress={actAsPage} />}
                  onPress={actAsPage}
                />
              </View>
            )
          })}
        </View>
      )}
    </Card>
  )
}

function Requirement({ title, status }: { title: string; status: string }) {
  const palette = useDravikTheme()
  return (
    <View style={[styles.state, { backgroundColor: palette.base_300 }]}>
      <SecondaryText>{title}</SecondaryText>
      <CommonTypography variant="semiRegular" fontFamily="Medium" color="errorText">
        {status}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  why: { alignItems: 'center', gap: 8 },
  // Cancels the card's padding: the rows have their own.
  page: { marginHorizontal: -16 },
  centred: { textAlign: 'center' },
  state: { gap: 2, padding: 12, borderRadius: 12 },
})
