import { StyleSheet, View } from 'react-native'
import { inLatinDigits } from '@/Core/digits'
import { pickDate } from '@/Platform/dialogs/datePicker'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { SmallButton } from '@/Presentation/Relations/SmallButton'
import { dayText } from '@/Presentation/Translations/dates'
import { useTranslation } from '@/Presentation/Translations/translator'
import { BLOOD_GROUPS, type PostCategoryMetadata, URGENCIES } from '@/Services/Posts/requestDetails'
import { BloodBanner } from './BloodBanner'
import { Choices, Field, FormHeading, NumberField, PickButton, TextField } from './fields'
import { PlaceField } from './PlaceField'
import { combineLocalDateAndTime, dayOf } from './requestDates'

export interface RequestFormProps {
  details: PostCategoryMetadata
  onChange(fields: PostCategoryMetadata): void
}

interface BloodCardFormProps extends RequestFormProps {
  photoPreviewUri?: string
  onAddPhotoPress(): void
  onRemovePhotoPress(): void
}

/** Who needs blood, how much, where and when. */
export function BloodCardForm({ details, onChange, ...photo }: BloodCardFormProps) {
  const { t, language } = useTranslation()
  const day = combineLocalDateAndTime(details.neededDate)
  const chooseDay = async () => {
    const today = new Date(new Date().setHours(0, 0, 0, 0))
    const title = t('createPost.forms.blood.neededDateLabel')
    const chosen = await pickDate({ mode: 'date', value: day ?? new Date(), min: today, title })
    if (chosen) onChange({ neededDate: dayOf(chosen) })
  }
  return (
    <View style={styles.form}>
      <FormHeading icon="heart" text={t('createPost.forms.blood.title')} />
      <BloodBanner details={details} {...photo} />
      <View style={styles.photo}>
        <SmallButton
          icon="image-outline"
          label={t(
            `createPost.forms.blood.${photo.photoPreviewUri === undefined ? 'addPhoto' : 'changePhoto'}`,
          )}
          onPress={photo.onAddPhotoPress}
        />
        <CommonTypography variant="small" color="secondaryContent">
          {t('createPost.forms.blood.bannerPreviewHint')}
        </CommonTypography>
      </View>
      <TextField
        label={t('createPost.forms.blood.patientNameLabel')}
        placeholder={t('createPost.forms.blood.patientNamePlaceholder')}
        value={details.patientName}
        onChangeText={(patientName) => onChange({ patientName })}
      />
      <Choices
        label={t('createPost.forms.blood.bloodGroupLabel')}
        options={BLOOD_GROUPS.map((value) => ({ value, text: value }))}
        chosen={details.bloodGroup}
        onChoose={(bloodGroup) => onChange({ bloodGroup })}
      />
      <View style={styles.pair}>
        <View style={styles.count}>
          <NumberField
            label={t('createPost.forms.blood.unitsLabel')}
            value={details.units}
            onChange={(units) => onChange({ units })}
          />
        </View>
        <View style={styles.day}>
          <Field label={t('createPost.forms.blood.neededDateLabel')}>
            <PickButton
              icon="calendar-outline"
              label={t('createPost.forms.blood.neededDateLabel')}
              text={day && dayText(day, language)}
              placeholder={t('createPost.forms.blood.selectDate')}
              onPress={chooseDay}
            />
          </Field>
        </View>
      </View>
      <PlaceField
        label={t('createPost.forms.blood.locationLabel')}
        placeholder={t('createPost.forms.blood.locationPlaceholder')}
        details={details}
        onChange={onChange}
      />
      <TextField
        label={t('createPost.forms.blood.hospitalNameLabel')}
        placeholder={t('createPost.forms.blood.hospitalNamePlaceholder')}
        value={details.hospitalName}
        onChangeText={(hospitalName) => onChange({ hospitalName })}
      />
      <TextField
        label={t('createPost.forms.blood.medicalConditionLabel')}
        placeholder={t('createPost.forms.blood.medicalConditionPlaceholder')}
        value={details.medicalCondition}
        onChangeText={(medicalCondition) => onChange({ medicalCondition })}
      />
      <TextField
        label={t('createPost.forms.blood.contactLabel')}
        placeholder={t('createPost.forms.blood.contactPlaceholder')}
        keyboardType="phone-pad"
        value={details.contact}
        onChangeText={(contact) => onChange({ contact: inLatinDigits(contact) })}
      />
      <Choices
        label={t('createPost.forms.blood.urgencyLabel')}
        options={URGENCIES.map((value) => ({
          value,
          text: t(`createPost.forms.blood.urgency.${value}`),
        }))}
        chosen={details.urgency}
        onChoose={(urgency) => onChange({ urgency })}
      />
      <TextField
        multiline
        label={t('createPost.forms.blood.additionalDetailsLabel')}
        placeholder={t('createPost.forms.blood.additionalDetailsPlaceholder')}
        value={details.message}
        onChangeText={(message) => onChange({ message })}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  form: { gap: 18, padding: 16 },
  pair: { flexDirection: 'row', gap: 12 },
  photo: { gap: 8, marginTop: -8 },
  count: { flex: 5 },
  day: { flex: 6 },
})
