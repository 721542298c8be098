import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { toDhakaClock } from '@/Core/Network'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { ChipsField } from '@/Presentation/Components/Form/ChipsField'
import { DateField } from '@/Presentation/Components/Form/DateField'
import { NumberField } from '@/Presentation/Components/Form/NumberField'
import { PhoneField } from '@/Presentation/Components/Form/PhoneField'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { PlaceField } from '@/Presentation/Location/PlaceField'
import { useTranslation } from '@/Presentation/Translations/translator'
import { combineLocalDateAndTime, formatDay } from '@/Services/Posts/reading/requestDates'
import { BLOOD_GROUPS, URGENCIES } from '@/Services/Posts/reading/requestDetails'
import { BloodBanner } from './BloodBanner'
import { RequestForm, type RequestFormProps } from './RequestForm'

interface BloodCardFormProps extends RequestFormProps {
  photoPreviewUri?: string
  onAddPhotoPress(): void
  onRemovePhotoPress(): void
}

/** The form for a blood request, most important fields first, with a preview below. */
export function BloodCardForm({ details, onChange, field, ...photo }: BloodCardFormProps) {
  const { t } = useTranslation()
  const { medicalCondition, message } = details
  const [isMoreOpen, setMoreOpen] = useState(Boolean(medicalCondition || message))
  return (
    <RequestForm icon="heart" title={t('createPost.forms.blood.title')}>
      <ChipsField
        label={t('createPost.forms.blood.bloodGroupLabel')}
        required
        {...field('bloodGroup')}
        options={BLOOD_GROUPS.map((value) => ({ value, text: value }))}
        chosen={details.bloodGroup}
        onChoose={(bloodGroup) => onChange({ bloodGroup })}
      />
      <View style={styles.pair}>
        <View style={styles.units}>
          <NumberField
            label={t('createPost.forms.blood.unitsLabel')}
            required
            {...field('units')}
            value={details.units}
            onChange={(units) => onChange({ units })}
          />
        </View>
        <View style={styles.day}>
          <DateField
            label={t('createPost.forms.blood.neededDateLabel')}
            required
            {...field('neededDate')}
            value={combineLocalDateAndTime(details.neededDate)}
            placeholder={t('createPost.forms.blood.selectDate')}
            min={new Date(new Date(toDhakaClock()).setHours(0, 0, 0, 0))}
            onChange={(day) => onChange({ neededDate: formatDay(day) })}
          />
        </View>
      </View>
      <TextField
        label={t('createPost.forms.blood.hospitalNameLabel')}
        required
        {...field('hospitalName')}
        placeholder={t('createPost.forms.blood.hospitalNamePlaceholder')}
        autoCapitalize="words"
        value={details.hospitalName ?? ''}
        onChangeText={(hospitalName) => onChange({ hospitalName })}
      />
      <PlaceField
        label={t('createPost.forms.blood.locationLabel')}
        required
        {...field('location')}
        placeholder={t('createPost.forms.blood.locationPlaceholder')}
        value={details}
        onChange={onChange}
      />
      <PhoneField
        label={t('createPost.forms.blood.contactLabel')}
        required
        {...field('contact')}
        placeholder={t('createPost.forms.blood.contactPlaceholder')}
        value={details.contact ?? ''}
        onChangeText={(contact) => onChange({ contact })}
      />
      <TextField
        label={t('createPost.forms.blood.patientNameLabel')}
        required
        {...field('patientName')}
        placeholder={t('createPost.forms.blood.patientNamePlaceholder')}
        autoCapitalize="words"
        value={details.patientName ?? ''}
        onChangeText={(patientName) => onChange({ patientName })}
      />
      <ChipsField
        label={t('createPost.forms.blood.urgencyLabel')}
        options={URGENCIES.map((value) => ({
          value,
          text: t(`createPost.forms.blood.urgency.${value}`),
        }))}
        chosen={details.urgency}
        onChoose={(urgency) => onChange({ urgency })}
      />
      {isMoreOpen ? (
        <>
          <TextField
            label={t('createPost.forms.blood.medicalConditionLabel')}
            placeholder={t('createPost.forms.blood.medicalConditionPlaceholder')}
            autoCapitalize="sentences"
            value={medicalCondition ?? ''}
            onChangeText={(medicalCondition) => onChange({ medicalCondition })}
          />
          <TextField
            multiline
            label={t('createPost.forms.blood.additionalDetailsLabel')}
            placeholder={t('createPost.forms.blood.additionalDetailsPlaceholder')}
            autoCapitalize="sentences"
            value={message ?? ''}
            onChangeText={(message) => onChange({ message })}
          />
        </>
      ) : (
        <SmallButton
          icon="add"
          label={t('createPost.forms.blood.more')}
          onPress={() => setMoreOpen(true)}
          style={styles.more}
        />
      )}
      <BloodBanner details={details} {...photo} />
    </RequestForm>
  )
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', gap: 12 },
  units: { flex: 1 },
  // Wider than `units`: dates are long in Bengali, which has no short names for months.
  day: { flex: 1.3 },
  more: { alignSelf: 'flex-start', minHeight: 44 },
})
