import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Figure, Figures, ProgressBar, Tile, Tiles } from '@/Presentation/Components/Cards/Figures'
import { Notice } from '@/Presentation/Components/Cards/Notice'
import {
  ChoiceRow,
  Section,
  SettingsRow,
  ToggleRow,
} from '@/Presentation/Components/Rows/SettingsRows'
import { useDravikTheme } from '@/Presentation/Theme/theme'

const noop = () => {}

export function CardsEntry() {
  const palette = useDravikTheme()
  const [isOn, setOn] = useState(true)
  const [side, setSide] = useState('left')
  return (
    <View style={[styles.background, { backgroundColor: palette.base_300 }]}>
      <Card title="Balance" end={<Badge text="Active" tone="good" />}>
        <SecondaryText>What you have earned so far this month.</SecondaryText>
        <ProgressBar percent={62} label="Earned" />
        <Figures>
          <Figure value="1,204" label="Views" />
          <Figure value="$18.20" label="Earned" />
          <Figure value="৳1,200" label="Spent" />
        </Figures>
      </Card>
      <View style={styles.row}>
        <Badge text="New" />
        <Badge text="Draft" tone="quiet" icon="time-outline" />
        <Badge text="Paid" tone="good" />
        <Badge text="Waiting" tone="warning" />
        <Badge text="Refused" tone="bad" />
      </View>
      <Notice tone="warning" icon="alert-circle-outline" title="Warning">
        Somebody has to know this before they go on.
      </Notice>
      <Tiles>
        <Tile icon="eye" value="12K" label="Reach" hint="People who saw it" />
        <Tile icon="heart" value="340" label="Reactions" hint="Love leads" onPress={noop} />
      </Tiles>
      <Section title="Settings">
        <SettingsRow icon="key-outline" title="Password" text="Change it" onPress={noop} />
        <ToggleRow icon="play-outline" title="Autoplay" value={isOn} onChange={setOn} />
        <ChoiceRow
          icon="contrast-outline"
          title="Reactions"
          choices={[
            { key: 'left', label: 'Left' },
            { key: 'right', label: 'Right' },
          ]}
          selected={side}
          onSelect={setSide}
        />
        <SettingsRow icon="log-out-outline" title="Log out" isDangerous end={null} onPress={noop} />
      </Section>
    </View>
  )
}

const styles = StyleSheet.create({
  background: { gap: 12, marginHorizontal: -16, padding: 16 },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
})
