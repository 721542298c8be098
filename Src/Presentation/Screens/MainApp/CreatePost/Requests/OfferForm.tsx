import { ActivityIndicator, StyleSheet } from 'react-native'
import { toDhakaClock } from '@/Core/Network'
import { ChipsField } from '@/Presentation/Components/Form/ChipsField'
import { DateField } from '@/Presentation/Components/Form/DateField'
import { Field } from '@/Presentation/Components/Form/Field'
import { MoneyField } from '@/Presentation/Components/Form/MoneyField'
import { NumberField } from '@/Presentation/Components/Form/NumberField'
import { PhoneField } from '@/Presentation/Components/Form/PhoneField'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { RetryLine } from '@/Presentation/Loading/LoadNotice'
import { PlaceField } from '@/Presentation/Location/PlaceField'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translateServerName } from '@/Presentation/Translations/serverNames'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  addDefaultEnd,
  combineLocalDateAndTime,
  formatDay,
  formatTime,
} from '@/Services/Posts/reading/requestDates'
import { OTHER_CATEGORY } from '@/Services/Posts/reading/requestDetails'
import { RequestForm, type RequestFormProps } from './RequestForm'
import { useOfferCategories } from './useOfferCategories'
import { MIN_AHEAD_MS } from './validateCategoryData'

type OfferFormProps = RequestFormProps & { kind: 'food' | 'essentials' }

/** The form to give away or sell something: food, or other things (`essentials`). */
export function OfferForm({ kind, details, onChange, field }: OfferFormProps) {
  const { t } = useTranslation()
  const isFood = kind === 'food'
  const { isFree = true } = details
  const { availableDate, availableTime } = addDefaultEnd(details)
  const message = (
    <TextField
      multiline
      label={t(
        `createPost.forms.${isFood ? 'food.additionalDetailsLabel' : 'essentials.descriptionLabel'}`,
      )}
      placeholder={t(
        `createPost.forms.${isFood ? 'food.additionalDetailsPlaceholder' : 'essentials.descriptionPlaceholder'}`,
      )}
      autoCapitalize="sentences"
      value={details.message ?? ''}
      onChangeText={(message) => onChange({ message })}
    />
  )
  return (
    <RequestForm
      icon={isFood ? 'fast-food-outline' : 'cube-outline'}
      title={t(`createPost.forms.${kind}.title`)}
    >
      <Categories kind={kind} details={details} onChange={onChange} field={field} />
      <TextField
        label={t(`createPost.forms.${isFood ? 'food.typeLabel' : 'essentials.itemTitleLabel'}`)}
        placeholder={t(
          `createPost.forms.${isFood ? 'food.typePlaceholder' : 'essentials.itemTitlePlaceholder'}`,
        )}
        required
        {...field('title')}
        autoCapitalize="sentences"
        value={details.title ?? ''}
        onChangeText={(title) => onChange({ title })}
      />
      {!isFood && (
        <ChipsField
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
        required
        {...field('quantity')}
        value={details.quantity}
        onChange={(quantity) => onChange({ quantity })}
      />
      <ChipsField
        label={t(`createPost.forms.${kind}.pricingLabel`)}
        options={[
          { value: true, text: t('createPost.preview.free') },
          { value: false, text: t('createPost.preview.price') },
        ]}
        chosen={isFree}
        onChoose={(free) => onChange(free ? { isFree: true, price: undefined } : { isFree: false })}
      />
      {!isFree && (
        <MoneyField
          label={t('createPost.preview.price')}
          required
          {...field('price')}
          value={details.price ?? ''}
          onChangeText={(price) => onChange({ price })}
        />
      )}
      <DateField
        label={t(`createPost.forms.${kind}.availableUntilLabel`)}
        required
        withTime
        {...field('availableDate')}
        value={combineLocalDateAndTime(availableDate, availableTime)}
        min={new Date(toDhakaClock() + MIN_AHEAD_MS)}
        onChange={(end) =>
          onChange({ availableDate: formatDay(end), availableTime: formatTime(end) })
        }
      />
      {!isFood && message}
      <PlaceField
        label={t(`createPost.forms.${kind}.locationLabel`)}
        required
        {...field('location')}
        placeholder={t(`createPost.forms.${kind}.locationPlaceholder`)}
        value={details}
        onChange={onChange}
      />
      <PhoneField
        label={t(`createPost.forms.${kind}.contactLabel`)}
        required
        {...field('contact')}
        placeholder={t(`createPost.forms.${kind}.contactPlaceholder`)}
        value={details.contact ?? ''}
        onChangeText={(contact) => onChange({ contact })}
      />
      {isFood && message}
    </RequestForm>
  )
}

function Categories({ kind, details, onChange, field }: OfferFormProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { value, isLoading, problem, refresh } = useOfferCategories(kind)
  const options = [
    ...(value ?? []).map(({ id, name }) => ({
      value: String(id),
      text: translateServerName(name, language),
    })),
    { value: String(OTHER_CATEGORY), text: t('createPost.forms.others') },
  ]
  const { categoryId } = details
  const choose = (id: string) =>
    onChange(
      id === String(OTHER_CATEGORY)
        ? { categoryId: OTHER_CATEGORY }
        : { categoryId: id, customCategory: undefined },
    )
  return (
    <>
      {isLoading ? (
        <Field label={t(`createPost.forms.${kind}.categoryLabel`)}>
          <ActivityIndicator color={palette.primary} style={styles.loading} />
        </Field>
      ) : (
        <ChipsField
          label={t(`createPost.forms.${kind}.categoryLabel`)}
          required
          {...field('categoryId')}
          options={options}
          chosen={categoryId === undefined ? undefined : String(categoryId)}
          onChoose={choose}
        />
      )}
      {problem && (
        <RetryLine text={t('createPost.forms.categoriesFailed')} onRetry={() => void refresh()} />
      )}
      {categoryId === OTHER_CATEGORY && (
        <TextField
          label={t(`createPost.forms.${kind}.specifyCategoryLabel`)}
          placeholder={t(`createPost.forms.${kind}.specifyCategoryPlaceholder`)}
          required
          value={details.customCategory ?? ''}
          onChangeText={(customCategory) => onChange({ customCategory })}
        />
      )}
    </>
  )
}

const styles = StyleSheet.create({ loading: { alignSelf: 'flex-start' } })
