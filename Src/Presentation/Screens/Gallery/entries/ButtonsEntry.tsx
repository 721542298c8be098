import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { State } from './State'

const noop = () => {}

export function ButtonsEntry() {
  const [loading, setLoading] = useState(false)
  return (
    <>
      <State name="primary; a press loads for a second">
        <CommonButton
          label="Save"
          loading={loading}
          onPress={() => {
            setLoading(true)
            setTimeout(() => setLoading(false), 1000)
          }}
        />
      </State>
      <State name="loading, disabled">
        <CommonButton label="Save" loading />
        <CommonButton label="Save" disabled />
      </State>
      <State name="outline, danger, with an icon">
        <CommonButton label="Not now" variant="outline" />
        <CommonButton label="Turn off" variant="danger" />
        <CommonButton
          label="Write"
          variant="outline"
          leftIcon={<Icon name="mail-outline" size={20} />}
        />
      </State>
      <State name="SmallButton: main, quiet, dangerous, busy, disabled">
        <View style={styles.row}>
          <SmallButton label="Follow" isMain onPress={noop} />
          <SmallButton label="Message" icon="chatbubble-outline" onPress={noop} />
          <SmallButton label="Remove" isDangerous onPress={noop} />
          <SmallButton label="Invite" isBusy onPress={noop} />
          <SmallButton label="Invite" disabled onPress={noop} />
        </View>
      </State>
      <State name="RoundButton">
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
      </State>
    </>
  )
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } })
