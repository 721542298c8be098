import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Sheet, SheetScroll } from '@/Platform/dialogs/Sheet'
import { Chip } from '@/Presentation/Components/Choices/Chip'
import { SheetRow, SheetTitle } from '@/Presentation/Components/Rows/SheetRow'
import { useBackCloses } from '@/Presentation/Hooks/useBackCloses'
import { useOpenings } from '@/Presentation/Hooks/useOpenings'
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

type Part = { [Group in InterestGroup]: keyof (typeof INTEREST_LIBRARY)[Group] }[InterestGroup]
type Lists = Partial<Record<Part, readonly string[]>>

const partsOf = (lists: Lists) => keysOf(lists as Record<Part, readonly string[]>)

/** Chooses interests from the app's own library: groups of interests, some with subgroups. */
export function LibrarySheet({ visible, onClose, ...content }: LibrarySheetProps) {
  const openings = useOpenings(visible)
  return (
    <Sheet visible={visible} onClose={onClose} stops={['82%']}>
      <Library key={openings} {...content} />
    </Sheet>
  )
}

function Library({ interests, onToggle }: Pick<LibrarySheetProps, 'interests' | 'onToggle'>) {
  const { t, language } = useTranslation()
  const [group, setGroup] = useState<InterestGroup>()
  const [part, setPart] = useState<Part>()
  const lists: Lists = group ? INTEREST_LIBRARY[group] : {}
  const names = lists.all ?? (part && lists[part])
  const label = (key: InterestGroup | Part) => t(`audience.groups.${key as InterestGroup}`)
  const called = (name: string) => interestName(name, language)
  const hint = (all: readonly string[]) => all.slice(0, 3).join(', ')
  const inGroup = (within: Lists) => within.all?.map(called) ?? partsOf(within).map(label)
  const back = () => (part ? setPart(undefined) : setGroup(undefined))
  useBackCloses(group !== undefined, back)

  return (
    <>
      <SheetTitle
        title={part ? label(part) : group ? label(group) : t('audience.addInterests')}
        onBack={group && back}
      />
      <SheetScroll contentContainerStyle={styles.list}>
        {!group &&
          keysOf(INTEREST_LIBRARY).map((key) => (
            <SheetRow
              key={key}
              label={label(key)}
              hint={hint(inGroup(INTEREST_LIBRARY[key]))}
              leadsOn
              onPress={() => setGroup(key)}
            />
          ))}
        {group &&
          !names &&
          partsOf(lists).map((key) => (
            <SheetRow
              key={key}
              label={label(key)}
              hint={hint((lists[key] ?? []).map(called))}
              leadsOn
              onPress={() => setPart(key)}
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
                  text={called(name)}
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
