import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useRouteParams } from '@/Core/Navigation/routes'
import type { AnyRecord } from '@/Core/records'
import { Tabs } from '@/Presentation/Components/Choices/Tabs'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { PersonRow } from '@/Presentation/Components/Rows/PersonRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { GrantStatus } from '@/Services/Pages/pageAccess'
import { parseProfile, readPermissions } from '@/Services/Profiles/profile'
import { GrantCard } from './GrantCard'
import { InviteSection } from './InviteSection'
import { usePageAccess } from './usePageAccess'
import { useRightsText } from './useRightsText'

const TABS: GrantStatus[] = ['PENDING', 'ACCEPTED', 'REJECTED']

/** Manages who may act for a page. */
export function PageSettingsScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const params = useRouteParams<'PageSettingsScreen'>()
  const { page: actorPage } = useActor()
  const pageId = params?.pageId ?? actorPage?.page_id ?? actorPage?.id ?? ''
  const access = usePageAccess(String(pageId))
  const { page, grants, tabStatus, setTabStatus, searchTerm, setSearchTerm } = access

  return (
    <ScreenFrame name="PageSettingsScreen" title={t('profile.pageSettings')} background="cards">
      <Loaded
        record={page}
        texts={{ failed: t('profile.notLoaded'), none: t('profile.pageNotFound') }}
      >
        {(record) => (
          <PagedList
            list={grants}
            texts={{ none: t('pageAccess.nobody') }}
            renderItem={(grant) => <GrantCard grant={grant} {...access} />}
            bottomSpace={32}
            header={
              <View>
                <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
                  <PageRow record={record} />
                </View>
                <View
                  style={[styles.card, styles.padded, { backgroundColor: surfaceColour(palette) }]}
                >
                  <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.title}>
                    {t('pageAccess.inviteTitle')}
                  </CommonTypography>
                  <InviteSection {...access} />
                </View>
                <View style={[styles.band, { backgroundColor: surfaceColour(palette) }]}>
                  <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.heading}>
                    {t('pageAccess.title')}
                  </CommonTypography>
                  <Tabs<GrantStatus>
                    label={t('pageAccess.title')}
                    tabs={TABS.map((key) => ({ key, label: t(`pageAccess.tabs.${key}`) }))}
                    selected={tabStatus}
                    onSelect={setTabStatus}
                  />
                  <View style={styles.search}>
                    <TextField
                      label={t('pageAccess.search')}
                      value={searchTerm}
                      onChangeText={setSearchTerm}
                    />
                  </View>
                </View>
              </View>
            }
          />
        )}
      </Loaded>
    </ScreenFrame>
  )
}

/** Which page this is, and what the viewer may do for it. */
function PageRow({ record }: { record: AnyRecord }) {
  const { t } = useTranslation()
  const describeRights = useRightsText()
  const { name, username, image, isVerified } = parseProfile(record, true)
  const rights = readPermissions(record)
  const rightsLine = rights.isOwner ? t('pageAccess.owner') : describeRights(rights)
  return (
    <PersonRow
      name={name || t('profile.page')}
      image={image}
      isVerified={isVerified}
      line={username ? `@${username} • ${rightsLine}` : rightsLine}
    />
  )
}

const styles = StyleSheet.create({
  card: { marginTop: 12, marginHorizontal: 16, borderRadius: 16, overflow: 'hidden' },
  padded: { padding: 16 },
  title: { marginBottom: 12 },
  band: { marginTop: 12, marginBottom: 12, paddingTop: 14 },
  heading: { paddingHorizontal: 16 },
  search: { paddingTop: 12, paddingHorizontal: 16 },
})
