import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Chip } from '@/Presentation/Components/Choices/Chip'
import { SearchField } from '@/Presentation/Components/Form/SearchField'
import { SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import type { RecordState } from '@/Presentation/Loading/useRecord'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdTargeting } from '@/Services/Ads/campaign'
import {
  findCategoryByName,
  findInterests,
  type InterestCategoryGroup,
  toggleInterest,
} from '@/Services/Ads/interestGroups'
import { MAX_INTERESTS } from '@/Services/Ads/targeting'
import { interestName } from '../interestNames'

type Selection = Pick<AdTargeting, 'interests' | 'categoryIds'>

interface InterestsSheetProps {
  visible: boolean
  onClose(): void
  groups: RecordState<InterestCategoryGroup[]>
  chosen: Selection
  onChange(chosen: Selection): void
  onClear(): void
}

/** Chooses interests from the server's post categories. */
export function InterestsSheet({ visible, onClose, ...content }: InterestsSheetProps) {
  return (
    <Sheet visible={visible} onClose={onClose} heights={['88%']}>
      <Content onClose={onClose} {...content} />
    </Sheet>
  )
}

function Content(props: Omit<InterestsSheetProps, 'visible'>) {
  const { onClose, groups, chosen, onChange, onClear } = props
  const { t, language } = useTranslation()
  const [search, setSearch] = useState('')
  const { interests, categoryIds } = chosen
  // A stored audience may have only the names of its interests, or only the ids.
  const selectedCount = Math.max(interests.length, categoryIds.length)
  const isMaxReached = interests.length >= MAX_INTERESTS
  const selectedText = t('audience.selected', { count: formatDigits(selectedCount, language) })

  return (
    <View style={styles.content}>
      <SheetTitle title={t('audience.addInterests')} />
      <SearchField
        value={search}
        onChange={setSearch}
        placeholder={t('audience.searchInterests')}
        style={styles.inset}
      />
      <View style={styles.inset}>
        <SpokenText variant="small" color="secondaryContent">
          {isMaxReached ? `${selectedText}. ${t('audience.mostSelected')}` : selectedText}
        </SpokenText>
      </View>
      <SheetScroll contentContainerStyle={styles.groups}>
        <Loaded record={groups} texts={{ failed: t('audience.noCategories') }}>
          {(loadedGroups) => (
            <Groups groups={loadedGroups} search={search} chosen={chosen} onChange={onChange} />
          )}
        </Loaded>
      </SheetScroll>
      <View style={styles.buttons}>
        <CommonButton
          variant="outline"
          label={t('audience.clearAll')}
          disabled={selectedCount === 0}
          onPress={onClear}
          buttonStyle={styles.button}
        />
        <CommonButton label={t('audience.done')} onPress={onClose} buttonStyle={styles.button} />
      </View>
    </View>
  )
}

interface GroupsProps extends Pick<InterestsSheetProps, 'chosen' | 'onChange'> {
  groups: InterestCategoryGroup[]
  search: string
}

function Groups({ groups, search, chosen, onChange }: GroupsProps) {
  const { t, language } = useTranslation()
  const translate = (name: string) => interestName(name, language)
  const matchingGroups = findInterests(groups, search, translate)
  const { interests, categoryIds } = chosen
  if (!matchingGroups.length) {
    return groups.length ? (
      <LoadNotice icon="search-outline" title={t('audience.noMatch', { search: search.trim() })} />
    ) : (
      <LoadNotice title={t('audience.noCategories')} />
    )
  }
  return matchingGroups.map(({ key, label, items: categories }) => (
    <View key={key} style={styles.group}>
      <CommonTypography role="heading" variant="semiRegular" fontFamily="Bold">
        {translate(label)}
      </CommonTypography>
      <View style={styles.pills}>
        {categories.map(({ id, name }) => {
          const isChosen = interests.includes(name)
          return (
            <Chip
              key={id}
              role="checkbox"
              text={translate(name)}
              isChosen={isChosen}
              disabled={interests.length >= MAX_INTERESTS && !isChosen}
              onPress={() => {
                // The chosen category may be another one with the same name.
                const categoryId = isChosen ? findCategoryByName(name, groups, categoryIds)?.id : id
                onChange(toggleInterest(chosen, name, categoryId))
              }}
            />
          )
        })}
      </View>
    </View>
  ))
}

const styles = StyleSheet.create({
  content: { flex: 1, gap: 8 },
  inset: { marginHorizontal: 20 },
  groups: { gap: 20, paddingHorizontal: 20, paddingVertical: 8 },
  group: { gap: 10 },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  buttons: {
    flexDirection: 'row',
    gap: 12,
    paddingHorizontal: 20,
    paddingTop: 8,
    paddingBottom: 12,
  },
  button: { flex: 1 },
})
