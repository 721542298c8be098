import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { shortDayText } from '@/Presentation/Translations/dates'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { translateServerName } from '@/Presentation/Translations/serverNames'
import { type Language, useTranslation } from '@/Presentation/Translations/translator'
import { addDefaultEnd, combineLocalDateAndTime } from '@/Services/Posts/reading/requestDates'
import type { PostCategoryMetadata, RequestKind } from '@/Services/Posts/reading/requestDetails'
import { useOfferCategories } from './useOfferCategories'

interface RequestPreviewProps {
  kind: RequestKind
  details: PostCategoryMetadata
}

const LOOKS = {
  blood: { name: 'bloodRequest', call: 'donateNow', colour: '#DC2626' },
  food: { name: 'foodShare', call: 'collectNow', colour: '#2563EB' },
  essentials: { name: 'essentials', call: 'collectNow', colour: '#2563EB' },
} as const

const TITLES = { food: 'food.typeLabel', essentials: 'essentials.itemTitleLabel' } as const

/** Previews a request: its main details, and the buttons for its owner and for other people. */
export function RequestPreview({ kind, details }: RequestPreviewProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { name, call, colour } = LOOKS[kind]
  const categories = useOfferCategories(kind)
  const { categoryId, customCategory } = details
  const listedCategory = categories.value?.find(({ id }) => String(id) === String(categoryId))
  const category = listedCategory
    ? translateServerName(listedCategory.name, language)
    : customCategory
  const rows: Row[] =
    kind === 'blood'
      ? bloodRows(details, t, language)
      : [
          [t('createPost.preview.category'), category],
          [t(`createPost.forms.${TITLES[kind]}`), details.title],
          ...offerRows(details, t, language),
        ]
  const filled = rows.filter(([, value]) => value?.trim())
  if (!filled.length) return null
  return (
    <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <View style={styles.row}>
        <CommonTypography fontFamily="Bold" style={styles.grow}>
          {t(`createPost.preview.${name}`)}
        </CommonTypography>
        <CommonTypography variant="small" fontFamily="Medium" color="primaryText">
          {t('createPost.preview.previewBadge')}
        </CommonTypography>
      </View>
      <CommonTypography variant="small" color="secondaryContent">
        {t('createPost.preview.previewSubtitle')}
      </CommonTypography>
      {filled.map(([label, value]) => (
        <View key={label}>
          <CommonTypography variant="small" color="secondaryContent">
            {label}
          </CommonTypography>
          <CommonTypography variant="semiRegular" fontFamily="Medium">
            {value}
          </CommonTypography>
        </View>
      ))}
      <ButtonsPreview
        title={t('createPost.preview.ownerActions')}
        labels={[t('createPost.preview.viewDetails'), t('createPost.preview.manageRequest')]}
      />
      <ButtonsPreview
        title={t('createPost.preview.publicActions')}
        labels={[t('createPost.preview.viewDetails'), t(`createPost.preview.${call}`)]}
        colour={colour}
      />
    </View>
  )
}

type Row = [label: string, value?: string]
type RowBuilder = (
  details: PostCategoryMetadata,
  t: TranslateFunction<'homeScreen'>,
  language: Language,
) => Row[]

const bloodRows: RowBuilder = (details, t, language) => {
  const day = combineLocalDateAndTime(details.neededDate)
  return [
    [t('createPost.preview.bloodGroup'), details.bloodGroup],
    [t('createPost.preview.unitsNeeded'), formatDigits(details.units ?? '', language)],
    [t('createPost.preview.patient'), details.patientName],
    [t('createPost.preview.hospital'), details.hospitalName],
    [t('createPost.preview.condition'), details.medicalCondition],
    [t('createPost.preview.neededDate'), day && shortDayText(day, language)],
    [t('createPost.preview.location'), details.location],
    [t('createPost.preview.contact'), details.contact],
  ]
}

const offerRows: RowBuilder = (details, t, language) => {
  const { isFree = true, price, condition, availableDate, availableTime } = addDefaultEnd(details)
  const end = combineLocalDateAndTime(availableDate, availableTime)
  const cost = price?.trim() ? `৳${formatDigits(price, language)}` : t('createPost.preview.paid')
  return [
    [t('createPost.preview.quantity'), formatDigits(details.quantity ?? '', language)],
    [t('createPost.preview.price'), isFree ? t('createPost.preview.free') : cost],
    [t('createPost.preview.availableUntil'), end && shortDayText(end, language)],
    [
      t('createPost.preview.condition'),
      condition &&
        t(`createPost.forms.essentials.condition${condition === 'NEW' ? 'New' : 'Used'}`),
    ],
    [t('createPost.preview.location'), details.location],
    [t('createPost.preview.contact'), details.contact],
  ]
}

interface ButtonsPreviewProps {
  title: string
  labels: [string, string]
  /** Fills the second button with this colour, to mark it as the main one. */
  colour?: string
}

/** Shows which buttons the published request will have. They cannot be pressed here. */
function ButtonsPreview({ title, labels, colour }: ButtonsPreviewProps) {
  const palette = useDravikTheme()
  return (
    <View style={styles.actions}>
      <CommonTypography variant="small" fontFamily="Bold">
        {title}
      </CommonTypography>
      <View style={styles.row}>
        {labels.map((label, i) => {
          const isMain = i === 1 && colour
          return (
            <View
              key={label}
              style={[styles.action, { backgroundColor: isMain ? colour : palette.base_300 }]}
            >
              <CommonTypography
                variant="semiRegular"
                fontFamily="Medium"
                textStyle={isMain ? styles.white : undefined}
              >
                {label}
              </CommonTypography>
            </View>
          )
        })}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  grow: { flex: 1 },
  actions: { gap: 8, paddingTop: 4 },
  action: { flex: 1, alignItems: 'center', paddingVertical: 10, borderRadius: 12 },
  white: { color: '#FFFFFF' },
})
