import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { Example } from './Example'

const noop = () => {}

export function ButtonsEntry() {
  const [loading, setLoading] = useState(false)
  return (
    <>
      <Example name="primary; a press loads for a second">
        <CommonButton
          label="Save"
          loading={loading}
          onPress={() => {
            setLoading(true)
            setTimeout(() => setLoading(false), 1000)
          }}
        />
      </Example>
      <Example name="loading, disabled">
        <CommonButton label="Save" loading />
        <CommonButton label="Save" disabled />
      </Example>
      <Example name="outline, danger, with an icon">
        <CommonButton label="Not now" variant="outline" />
        <CommonButton label="Turn off" variant="danger" />
        <CommonButton
          label="Write"
          variant="outline"
          leftIcon={<Icon name="mail-outline" size={20} />}
        />
      </Example>
      <Example name="SmallButton: main, quiet, dangerous, busy, disabled">
        <View style={styles.row}>
          <SmallButton label="Follow" isMain onPress={noop} />
          <SmallButton label="Message" icon="chatbubble-outline" onPress={noop} />
          <SmallButton label="Remove" isDangerous onPress={noop} />
          <SmallButton label="Invite" isBusy onPress={noop} />
          <SmallButton label="Invite" disabled onPress={noop} />
        </View>
      </Example>
      <Example name="RoundButton">
        <View style={styles.row}>
          <RoundButton icon="search" label="Search" onPress={noop} />
          <RoundButton
            icon="send"
            label="Send"
            background="primary"
            color="on_primary"
            onPress={noop}
          />
        </View>
      </Example>
    </>
  )
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } })
