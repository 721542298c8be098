import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { inLatinDigits } from '@/Core/digits'
import { currentToken } from '@/Core/Session/token'
import { pickDate } from '@/Platform/dialogs/datePicker'
import { RetryLine } from '@/Presentation/Loading/LoadNotice'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { dayText } from '@/Presentation/Translations/dates'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ContentCategory } from '@/Services/Categories/ContentCategory'
import { fetchFoodCategories, fetchProductCategories } from '@/Services/Categories/fetchCategories'
import { OTHERS } from '@/Services/Posts/requestDetails'
import type { RequestFormProps } from './BloodCardForm'
import { Choices, Field, FormHeading, NumberField, PickButton, TextField } from './fields'
import { PlaceField } from './PlaceField'
import { combineLocalDateAndTime, dayOf, timeOf } from './requestDates'
import { SOONEST_MS } from './validateCategoryData'

type OfferFormProps = RequestFormProps & { kind: 'food' | 'essentials' }

/** What somebody gives away or sells. Food and things differ in their categories and few words. */
export function OfferForm({ kind, details, onChange }: OfferFormProps) {
  const { t } = useTranslation()
  const isFood = kind === 'food'
  const { isFree = true } = details
  const message = (
    <TextField
      multiline
      label={t(
        `createPost.forms.${isFood ? 'food.additionalDetailsLabel' : 'essentials.descriptionLabel'}`,
      )}
      placeholder={t(
        `createPost.forms.${isFood ? 'food.additionalDetailsPlaceholder' : 'essentials.descriptionPlaceholder'}`,
      )}
      value={details.message}
      onChangeText={(message) => onChange({ message })}
    />
  )
  return (
    <View style={styles.form}>
      <FormHeading
        icon={isFood ? 'fast-food-outline' : 'cube-outline'}
        text={t(`createPost.forms.${kind}.title`)}
      />
      <Categories kind={kind} details={details} onChange={onChange} />
      <TextField
        label={t(`createPost.forms.${isFood ? 'food.typeLabel' : 'essentials.itemTitleLabel'}`)}
        placeholder={t(
          `createPost.forms.${isFood ? 'food.typePlaceholder' : 'essentials.itemTitlePlaceholder'}`,
        )}
        value={details.title}
        onChangeText={(title) => onChange({ title })}
      />
      {!isFood && (
        <Choices
          label={t('createPost.forms.essentials.conditionLabel')}
          options={[
            { value: 'NEW', text: t('createPost.forms.essentials.conditionNew') },
            { value: 'USED', text: t('createPost.forms.essentials.conditionUsed') },
          ]}
          chosen={details.condition ?? 'USED'}
          onChoose={(condition) => onChange({ condition })}
        />
      )}
      <NumberField
        label={t(`createPost.forms.${kind}.quantityLabel`)}
        hint={t(`createPost.forms.${kind}.quantityHint`)}
        value={details.quantity}
        onChange={(quantity) => onChange({ quantity })}
      />
      <Choices
        label={t(`createPost.forms.${kind}.pricingLabel`)}
        options={[
          { value: true, text: t('createPost.preview.free') },
          { value: false, text: t('createPost.preview.price') },
        ]}
        chosen={isFree}
        onChoose={(free) => onChange(free ? { isFree: true, price: undefined } : { isFree: false })}
      />
      {!isFree && (
        <TextField
          label={`${t('createPost.preview.price')} (৳)`}
          placeholder="0.00"
          keyboardType="decimal-pad"
          value={details.price}
          onChangeText={(price) => onChange({ price: inLatinDigits(price) })}
        />
      )}
      <Until kind={kind} details={details} onChange={onChange} />
      {!isFood && message}
      <PlaceField
        label={t(`createPost.forms.${kind}.locationLabel`)}
        placeholder={t(`createPost.forms.${kind}.locationPlaceholder`)}
        details={details}
        onChange={onChange}
      />
      <TextField
        label={t(`createPost.forms.${kind}.contactLabel`)}
        placeholder={t(`createPost.forms.${kind}.contactPlaceholder`)}
        keyboardType="phone-pad"
        value={details.contact}
        onChangeText={(contact) => onChange({ contact: inLatinDigits(contact) })}
      />
      {isFood && message}
    </View>
  )
}

const flat = (categories: ContentCategory[]) =>
  categories.flatMap((category) => [category, ...(category.children ?? [])])

function Categories({ kind, details, onChange }: OfferFormProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const fetch = kind === 'food' ? fetchFoodCategories : fetchProductCategories
  const { value, isLoading, problem, refresh } = useRecord<ContentCategory[]>(kind, {
    load: async () => flat(await fetch(currentToken())),
  })
  const options = [
    ...(value ?? []).map(({ id, name }) => ({ value: String(id), text: name })),
    { value: String(OTHERS), text: t('createPost.forms.others') },
  ]
  const { categoryId } = details
  const choose = (id: string) =>
    onChange(
      id === String(OTHERS)
        ? { categoryId: OTHERS }
        : { categoryId: id, customCategory: undefined },
    )
  return (
    <>
      {isLoading ? (
        <Field label={t(`createPost.forms.${kind}.categoryLabel`)}>
          <ActivityIndicator color={palette.primary} style={styles.loading} />
        </Field>
      ) : (
        <Choices
          label={t(`createPost.forms.${kind}.categoryLabel`)}
          options={options}
          chosen={categoryId === undefined ? undefined : String(categoryId)}
          onChoose={choose}
        />
      )}
      {problem && (
        <RetryLine text={t('createPost.forms.categoriesFailed')} onRetry={() => void refresh()} />
      )}
      {categoryId === OTHERS && (
        <TextField
          label={t(`createPost.forms.${kind}.specifyCategoryLabel`)}
          placeholder={t(`createPost.forms.${kind}.specifyCategoryPlaceholder`)}
          value={details.customCategory}
          onChangeText={(customCategory) => onChange({ customCategory })}
        />
      )}
    </>
  )
}

function Until({ kind, details, onChange }: OfferFormProps) {
  const { t, language } = useTranslation()
  const { availableDate, availableTime } = details
  const end = combineLocalDateAndTime(availableDate, availableTime)
  const label = t(`createPost.forms.${kind}.availableUntilLabel`)
  const pick = async (mode: 'date' | 'time') => {
    const min = new Date(Date.now() + SOONEST_MS)
    const value = end && end > min ? end : min
    const chosen = await pickDate({ mode, value, min, title: label })
    if (!chosen) return
    onChange(mode === 'date' ? { availableDate: dayOf(chosen) } : { availableTime: timeOf(chosen) })
  }
  return (
    <Field label={label}>
      <View style={styles.pair}>
        <View style={styles.day}>
          <PickButton
            icon="calendar-outline"
            label={label}
            text={end && dayText(end, language)}
            placeholder={t(`createPost.forms.${kind}.selectDate`)}
            onPress={() => pick('date')}
          />
        </View>
        <View style={styles.time}>
          <PickButton
            icon="time-outline"
            label={label}
            text={availableTime && inDigits(availableTime, language)}
            placeholder={t(`createPost.forms.${kind}.selectTime`)}
            onPress={() => pick('time')}
          />
        </View>
      </View>
    </Field>
  )
}

const styles = StyleSheet.create({
  form: { gap: 18, padding: 16 },
  loading: { alignSelf: 'flex-start' },
  pair: { flexDirection: 'row', gap: 12 },
  day: { flex: 3 },
  time: { flex: 2 },
})
