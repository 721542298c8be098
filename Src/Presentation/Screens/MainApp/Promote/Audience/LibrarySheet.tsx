import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { Chip } from '@/Presentation/Components/Choices/Chip'
import { SheetRow, SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { useCloseOnBack } from '@/Presentation/Hooks/useCloseOnBack'
import { useOpenCount } from '@/Presentation/Hooks/useOpenCount'
import { useTranslation } from '@/Presentation/Translations/translator'
import { INTEREST_LIBRARY, type InterestGroup } from '@/Services/Ads/interestLibrary'
import { keysOf } from '@/Services/Ads/options'
import { MAX_INTERESTS } from '@/Services/Ads/targeting'
import { interestName } from '../interestNames'

interface LibrarySheetProps {
  visible: boolean
  onClose(): void
  interests: string[]
  onToggle(name: string): void
}

type Subgroup = { [Group in InterestGroup]: keyof (typeof INTEREST_LIBRARY)[Group] }[InterestGroup]
type InterestLists = Partial<Record<Subgroup, readonly string[]>>

const subgroupsOf = (lists: InterestLists) => keysOf(lists as Record<Subgroup, readonly string[]>)

/** Chooses interests from the app's own library: groups of interests, some with subgroups. */
export function LibrarySheet({ visible, onClose, ...content }: LibrarySheetProps) {
  const openings = useOpenCount(visible)
  return (
    <Sheet visible={visible} onClose={onClose} heights={['82%']}>
      <Library key={openings} {...content} />
    </Sheet>
  )
}

function Library({ interests, onToggle }: Pick<LibrarySheetProps, 'interests' | 'onToggle'>) {
  const { t, language } = useTranslation()
  const [group, setGroup] = useState<InterestGroup>()
  const [subgroup, setSubgroup] = useState<Subgroup>()
  const lists: InterestLists = group ? INTEREST_LIBRARY[group] : {}
  const names = lists.all ?? (subgroup && lists[subgroup])
  const labelOf = (key: InterestGroup | Subgroup) => t(`audience.groups.${key as InterestGroup}`)
  const translate = (name: string) => interestName(name, language)
  const firstThree = (names: readonly string[]) => names.slice(0, 3).join(', ')
  const contentsOf = (group: InterestLists) =>
    group.all?.map(translate) ?? subgroupsOf(group).map(labelOf)
  const back = () => (subgroup ? setSubgroup(undefined) : setGroup(undefined))
  useCloseOnBack(group !== undefined, back)

  return (
    <>
      <SheetTitle
        title={subgroup ? labelOf(subgroup) : group ? labelOf(group) : t('audience.addInterests')}
        onBack={group && back}
      />
      <SheetScroll contentContainerStyle={styles.list}>
        {!group &&
          keysOf(INTEREST_LIBRARY).map((key) => (
            <SheetRow
              key={key}
              label={labelOf(key)}
              hint={firstThree(contentsOf(INTEREST_LIBRARY[key]))}
              hasArrow
              onPress={() => setGroup(key)}
            />
          ))}
        {group &&
          !names &&
          subgroupsOf(lists).map((key) => (
            <SheetRow
              key={key}
              label={labelOf(key)}
              hint={firstThree((lists[key] ?? []).map(translate))}
              hasArrow
              onPress={() => setSubgroup(key)}
            />
          ))}
        {names && (
          <View style={styles.pills}>
            {names.map((name) => {
              const isChosen = interests.includes(name)
              return (
                <Chip
                  key={name}
                  role="checkbox"
                  text={translate(name)}
                  isChosen={isChosen}
                  disabled={!isChosen && interests.length >= MAX_INTERESTS}
                  onPress={() => onToggle(name)}
                />
              )
            })}
          </View>
        )}
      </SheetScroll>
    </>
  )
}

const styles = StyleSheet.create({
  list: { paddingBottom: 24 },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 20, paddingTop: 8 },
})
