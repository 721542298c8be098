import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { FormScroll } from '@/Platform/touch/keyboard'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { getAdultMaximumDate, normalizeDateOfBirth } from '@/Presentation/Components/Form/birthDate'
import { ChoiceField } from '@/Presentation/Components/Form/ChoiceField'
import { DateField } from '@/Presentation/Components/Form/DateField'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { PlaceField } from '@/Presentation/Location/PlaceField'
import { CoverPhotoEditorModal } from '@/Presentation/Profile/Covers/CoverPhotoEditorModal'
import { categoryLabel, EDIT_PAGE_CATEGORIES } from '@/Presentation/Profile/pageCategories'
import { useOwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { coverFields } from '@/Services/Profiles/covers'
import { parseProfile, readCovers } from '@/Services/Profiles/profile'
import { BLOOD_GROUPS, birthDateOf, GENDERS, MAX_BIO_LENGTH } from './editForm'
import { PicturesRows } from './PicturesRows'
import { SocialLinksFields } from './SocialLinksFields'
import { EARLIEST_BIRTH, type EditedProfile, useProfileEditor } from './useProfileEditor'

/** Edits the active profile: the person's own or a page. */
export function EditProfileScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const ownRecord = useOwnRecord({ onlyFromServer: true })
  const { record } = ownRecord
  const { isPage } = ownRecord.owner
  const title = t(isPage ? 'profile.editPage' : 'profile.editProfile')
  return (
    <Loaded
      record={record}
      texts={{ failed: t('editProfile.notLoaded') }}
      wrapNotice={(notice) => (
        <ScreenFrame name="EditProfileScreen" title={title}>
          {notice}
        </ScreenFrame>
      )}
    >
      {(loadedRecord) => (
        <Form
          key={ownRecord.profileKey}
          title={title}
          ownRecord={ownRecord}
          loadedRecord={loadedRecord}
        />
      )}
    </Loaded>
  )
}

interface FormProps extends EditedProfile {
  title: string
}

function Form({ title, ownRecord, loadedRecord }: FormProps) {
  const { t, language } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const { isPage } = ownRecord.owner
  const editor = useProfileEditor({ ownRecord, loadedRecord })
  const { form, edit, picture, isSaving, hasChanges } = editor
  const [areCoversOpen, setCoversOpen] = useState(false)
  const field = (name: 'name' | 'username' | 'bio' | 'website') => ({
    ...editor.field(name),
    value: form[name],
    onChangeText: (text: string) => edit({ [name]: text }),
  })

  const birthDate = normalizeDateOfBirth(form.birthDate)
  const bioLength = `${form.bio.trim().length}/${MAX_BIO_LENGTH}`
  return (
    <ScreenFrame
      name="EditProfileScreen"
      title={title}
      onBack={editor.leave}
      end={
        <SmallButton
          label={t('editProfile.save')}
          isMain
          isBusy={isSaving}
          disabled={!hasChanges}
          onPress={() => void editor.save()}
          style={styles.save}
        />
      }
    >
      <FormScroll contentContainerStyle={[styles.form, { paddingBottom: bottom + 32 }]}>
        <SectionTitle title={t('editProfile.photos')} />
        <PicturesRows
          isPage={isPage}
          image={picture?.address ?? parseProfile(loadedRecord, isPage).image}
          isVideo={picture?.kind === 'video'}
          cover={readCovers(loadedRecord)[0]}
          disabled={isSaving}
          onPicture={() => void editor.choosePicture()}
          onCovers={() => setCoversOpen(true)}
        />

        <SectionTitle title={t('editProfile.basics')} />
        <TextField
          label={t('editProfile.name')}
          placeholder={t('editProfile.nameHint')}
          autoCapitalize="words"
          maxLength={50}
          {...field('name')}
        />
        <TextField label={t('editProfile.username')} maxLength={31} {...field('username')} />
        <TextField
          label={t(isPage ? 'editProfile.pageBio' : 'editProfile.bio')}
          placeholder={t(isPage ? 'editProfile.pageBioHint' : 'editProfile.bioHint')}
          autoCapitalize="sentences"
          autoCorrect
          multiline
          {...field('bio')}
        />
        <CommonTypography
          variant="small"
          color={form.bio.trim().length > MAX_BIO_LENGTH ? 'error' : 'secondaryContent'}
          textStyle={styles.count}
        >
          {formatDigits(bioLength, language)}
        </CommonTypography>

        {isPage ? (
          <>
            <SectionTitle title={t('editProfile.pageInfo')} />
            <ChoiceField
              label={t('editProfile.category')}
              placeholder={t('editProfile.chooseCategory')}
              options={EDIT_PAGE_CATEGORIES}
              labelOf={(category) => categoryLabel(category, t)}
              value={EDIT_PAGE_CATEGORIES.find((category) => category === form.category)}
              onChoose={(category) => edit({ category })}
            />
            <TextField
              label={t('editProfile.website')}
              placeholder={t('editProfile.addressHint')}
              keyboardType="url"
              {...field('website')}
            />
            <SectionTitle title={t('editProfile.links')} />
            <SocialLinksFields links={form.links} onChange={(links) => edit({ links })} />
          </>
        ) : (
          <>
            <SectionTitle title={t('editProfile.details')} />
            <DateField
              label={t('editProfile.birthDate')}
              value={birthDate}
              min={EARLIEST_BIRTH}
              max={getAdultMaximumDate()}
              byYear
              onChange={(day) => edit({ birthDate: birthDateOf(day) })}
            />
            <ChoiceField
              label={t('editProfile.gender')}
              placeholder={t('editProfile.chooseGender')}
              options={GENDERS}
              labelOf={(gender) => t(`editProfile.genders.${gender}`)}
              value={GENDERS.find((gender) => gender === form.gender)}
              onChoose={(gender) => edit({ gender })}
            />
            <ChoiceField
              label={t('editProfile.bloodGroup')}
              placeholder={t('editProfile.chooseBloodGroup')}
              options={BLOOD_GROUPS}
              labelOf={(group) => group}
              value={BLOOD_GROUPS.find((group) => group === form.bloodGroup)}
              onChoose={(bloodGroup) => edit({ bloodGroup })}
            />
            <PlaceField
              label={t('editProfile.location')}
              {...editor.field('location')}
              placeholder={t('editProfile.chooseLocation')}
              value={form}
              onChange={edit}
            />
          </>
        )}
      </FormScroll>

      <CoverPhotoEditorModal
        visible={areCoversOpen}
        userId={ownRecord.owner.key}
        targetType={isPage ? 'page' : 'user'}
        initialPhotos={readCovers(loadedRecord)}
        onClose={() => setCoversOpen(false)}
        onOptimisticUpdate={(covers) => ownRecord.preview(coverFields(covers))}
        onServerUpdate={ownRecord.applyResponse}
        onRollback={ownRecord.reloadRecord}
        onUpdated={() => void ownRecord.record.invalidate()}
      />
    </ScreenFrame>
  )
}

function SectionTitle({ title }: { title: string }) {
  return (
    <View style={styles.section}>
      <CommonTypography
        role="heading"
        variant="semiRegular"
        fontFamily="Bold"
        color="secondaryContent"
      >
        {title}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  save: { marginRight: 12 },
  form: { gap: 16, paddingHorizontal: 16, paddingTop: 8 },
  section: { marginTop: 12 },
  count: { textAlign: 'right', marginTop: -10 },
})
