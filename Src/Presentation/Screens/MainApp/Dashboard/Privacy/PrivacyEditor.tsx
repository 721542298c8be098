import { type ReactElement, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { privacyFields } from '@/Core/person'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { FormScroll } from '@/Platform/touch/keyboard'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { Section, SettingsRow, ToggleRow } from '@/Presentation/Components/Rows/SettingsRows'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import type { RecordState } from '@/Presentation/Loading/useRecord'
import { endPromotions } from '@/Presentation/Promotions/endPromotions'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isPersonal } from '@/Services/Ads/campaignLists'
import { applySavedPrivacy } from '@/Services/Profiles/ownPrivacy'
import { rememberSavedFields } from '@/Services/Users/justSaved'
import {
  fetchPrivacySettings,
  type PrivacySettings,
  updatePrivacySettings,
} from '@/Services/Users/privacy'
import { FeedFilter } from './FeedFilter'
import { OptionRows } from './OptionRows'
import { applyEdits, findChanges, type PrivacyEdits } from './privacyForm'

const LISTS = ['followers', 'following', 'friends'] as const

interface PrivacyEditorProps {
  record: RecordState<PrivacySettings>
  /** The saved settings, without the changes made in this form. */
  settings: PrivacySettings
  outOfDateLine?: ReactElement
}

export function PrivacyEditor({ record, settings, outOfDateLine }: PrivacyEditorProps) {
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const navigation = useAppNavigation()
  const [edits, setEdits] = useState<PrivacyEdits>({})
  const edit = (fields: PrivacyEdits) => setEdits((previous) => ({ ...previous, ...fields }))
  const editedSettings = applyEdits(settings, edits)
  const changedFields = findChanges(settings, edits)
  const hasChanges = Object.keys(changedFields).length > 0

  const submit = useSubmit({
    values: edits,
    async send() {
      if (changedFields.is_private_profile && !(await endPromotions(isPersonal, 'private')))
        return null
      return hasChanges ? updatePrivacySettings((prev) => applyEdits(prev, edits)) : editedSettings
    },
    async findResult() {
      const serverSettings = await fetchPrivacySettings()
      return Object.keys(findChanges(serverSettings, edits)).length ? undefined : editedSettings
    },
    async onSuccess(settings) {
      if (!settings) return
      const { showAlert } = dialogsUntilSignOut()
      const { is_private_profile, feed_filter_categories } = settings
      // Hides old values that the server may still return for a while.
      rememberSavedFields({
        ...changedFields,
        ...('is_private_profile' in changedFields && privacyFields(is_private_profile)),
        // Not the list in `changedFields`: it may lack categories hidden on another phone.
        ...('feed_filter_categories' in changedFields && { feed_filter_categories }),
      })
      record.change(() => settings)
      setEdits({})
      if (hasChanges) await applySavedPrivacy(settings)
      await showAlert(t('privacy.saved'), t('privacy.savedMessage'))
    },
    failureTitle: t('privacy.notSaved'),
  })

  const leave = useConfirmClose(
    hasChanges &&
      !submit.busy && {
        title: t('privacy.discard'),
        message: t('privacy.discardMessage'),
        button: t('privacy.discardNow'),
      },
  )

  return (
    <ScreenFrame
      name="PrivacyScreen"
      title={t('privacy.title')}
      background="cards"
      onBack={leave}
      end={
        <SmallButton
          label={t('privacy.save')}
          isMain
          isBusy={submit.busy}
          disabled={!hasChanges}
          onPress={() => void submit.press()}
          style={styles.save}
        />
      }
    >
      {outOfDateLine}
      <FormScroll contentContainerStyle={{ paddingBottom: bottom + 32 }}>
        {/* Disabled while saving: changes made meanwhile would be lost. */}
        <View style={submit.busy && styles.busy}>
          <Section title={t('privacy.discoverability')}>
            <ToggleRow
              icon="lock-closed-outline"
              title={t('privacy.privateAccount')}
              text={t('privacy.privateHint')}
              value={editedSettings.is_private_profile}
              onChange={(is_private_profile) => edit({ is_private_profile })}
            />
            <View style={styles.inside}>
              <SecondaryText>
                {t(editedSettings.is_private_profile ? 'privacy.isPrivate' : 'privacy.isPublic')}
              </SecondaryText>
            </View>
          </Section>

          <Section title={t('privacy.messages.heading')}>
            <OptionRows
              label={t('privacy.messages.heading')}
              options={(['EVERYONE', 'FRIENDS_ONLY'] as const).map((value) => ({
                value,
                label: t(`privacy.messages.${value}`),
                hint: t(`privacy.messages.${value}Hint`),
              }))}
              chosen={editedSettings.allow_messages_from}
              onChoose={(allow_messages_from) => edit({ allow_messages_from })}
            />
          </Section>

          <Section title={t('privacy.requests.heading')}>
            <OptionRows
              label={t('privacy.requests.heading')}
              options={(['EVERYONE', 'NO_ONE'] as const).map((value) => ({
                value,
                label: t(`privacy.requests.${value}`),
                hint: t(`privacy.requests.${value}Hint`),
              }))}
              chosen={editedSettings.allow_friend_requests}
              onChoose={(allow_friend_requests) => edit({ allow_friend_requests })}
            />
          </Section>

          {LISTS.map((list) => (
            <Section key={list} title={t(`privacy.lists.${list}`)}>
              <View style={styles.intro}>
                <SecondaryText>{t(`privacy.lists.${list}Hint`)}</SecondaryText>
              </View>
              <OptionRows
                label={t(`privacy.lists.${list}`)}
                options={(['EVERYONE', 'FRIENDS', 'ONLY_ME'] as const).map((value) => ({
                  value,
                  label: t(`privacy.lists.${value}`),
                  hint: t(`privacy.lists.${value}Hint`),
                }))}
                chosen={editedSettings[`who_can_see_${list}`]}
                onChoose={(audience) => edit({ [`who_can_see_${list}`]: audience })}
              />
            </Section>
          ))}

          <FeedFilter
            hiddenIds={editedSettings.feed_filter_categories}
            onChange={(id, isHidden) => edit({ filters: { ...edits.filters, [id]: isHidden } })}
          />

          <Section>
            <SettingsRow
              icon="trash-outline"
              title={t('privacy.deleteAccount')}
              text={t('privacy.deleteAccountHint')}
              isDangerous
              onPress={() =>
                navigation.navigate('SupportScreen', {
                  openCreate: true,
                  autoTag: 'DELETE_ACCOUNT',
                })
              }
            />
          </Section>

          <PromiseCard />
        </View>
      </FormScroll>
    </ScreenFrame>
  )
}

function PromiseCard() {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  return (
    <Card style={styles.promise}>
      <Icon name="shield-checkmark" size={32} color={palette.primary} />
      <CommonTypography fontFamily="Bold" textStyle={[styles.centred, styles.slanted]}>
        {t('privacy.promise')}
      </CommonTypography>
      <CommonTypography variant="semiRegular" textStyle={styles.centred}>
        {t('privacy.promiseText')}
      </CommonTypography>
      <CommonTypography variant="small" color="secondaryContent" textStyle={styles.centred}>
        {t('privacy.promiseEnd')}
      </CommonTypography>
    </Card>
  )
}

const styles = StyleSheet.create({
  save: { marginRight: 12 },
  busy: { opacity: 0.6, pointerEvents: 'none' },
  inside: { paddingHorizontal: 16, paddingBottom: 16 },
  intro: { paddingHorizontal: 16, paddingTop: 14 },
  promise: { alignItems: 'center', marginHorizontal: 16, marginTop: 20 },
  centred: { textAlign: 'center', lineHeight: 21 },
  slanted: { fontStyle: 'italic' },
})
