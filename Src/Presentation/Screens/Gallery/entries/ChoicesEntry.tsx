import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Chip } from '@/Presentation/Components/Choices/Chip'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { RadioRow } from '@/Presentation/Components/Choices/RadioRow'
import { Tabs } from '@/Presentation/Components/Choices/Tabs'
import { SearchField } from '@/Presentation/Components/Form/SearchField'
import { Example } from './Example'

const KINDS = ['All', 'People', 'Posts', 'Dodar', 'Blood requests', 'Pages', 'Contests']

export function ChoicesEntry() {
  const [kind, setKind] = useState('All')
  const [text, setText] = useState('')
  const tabs = KINDS.map((key, i) => ({ key, label: key, count: i === 1 ? '12' : undefined }))
  const options = KINDS.map((value) => ({ value, text: value }))
  return (
    <>
      <Example name="Tabs, moving sideways and sharing the width">
        <Tabs label="Kinds" tabs={tabs} selected={kind} onSelect={setKind} />
        <Tabs label="Few kinds" tabs={tabs.slice(0, 3)} selected={kind} onSelect={setKind} fill />
      </Example>
      <Example name="ChoiceChips: all in view, in a band, small">
        <ChoiceChips label="Kind" options={options} chosen={kind} onChoose={setKind} />
        <ChoiceChips label="Band" options={options} chosen={kind} onChoose={setKind} isScrollable />
        <ChoiceChips label="Small" options={options} chosen={kind} onChoose={setKind} isSmall />
      </Example>
      <Example name="Chip: any number of them, to take away, to add">
        <View style={styles.chips}>
          <Chip
            role="checkbox"
            text="People"
            isChosen={kind === 'People'}
            onPress={() => setKind('People')}
          />
          <Chip
            role="button"
            text="Posts"
            label="Remove Posts"
            isChosen
            onPress={() => setKind('All')}
          />
          <Chip role="button" text="Add" icon="add" onPress={() => setKind('All')} />
          <Chip role="checkbox" text="Pages" disabled onPress={() => setKind('Pages')} />
        </View>
      </Example>
      <Example name="RadioRow: as a setting, small">
        {[false, true].map((isSmall) =>
          KINDS.slice(0, 2).map((key) => (
            <RadioRow
              key={`${key} ${isSmall}`}
              title={key}
              text="What it means to choose this one."
              isChosen={kind === key}
              isSmall={isSmall}
              onPress={() => setKind(key)}
            />
          )),
        )}
      </Example>
      <Example name="SearchField">
        <SearchField value={text} onChange={setText} placeholder="Search people" />
        <SearchField value={text} onChange={setText} placeholder="Searching" busy />
      </Example>
    </>
  )
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', gap: 8 } })
