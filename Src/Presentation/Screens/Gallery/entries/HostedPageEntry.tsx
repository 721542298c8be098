import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { settings } from '@/Core/settings'
import { HostedPage } from '@/Platform/webPages/HostedPage'
import { originOf } from '@/Platform/webPages/origin'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { Example } from './Example'

const script = { text: "window.givenToken = 'secret'", origins: [originOf(settings.baseUrl)] }

export function HostedPageEntry() {
  const [open, setOpen] = useState(false)
  const [log, setLog] = useState<string[]>([])
  const addToLog = (entry: string) => setLog((lines) => [...lines, entry])
  return (
    <View style={styles.tools}>
      <CommonButton label="Open the checkout" onPress={() => setOpen(true)} />
      {open && (
        <View style={styles.page}>
          <HostedPage
            testID="hosted-page"
            url={`${settings.baseUrl.replace(/\/$/, '')}/pay/gallery`}
            scriptAtStart={script}
            mayOpen={(url) => {
              const isReturn = url.includes('/return')
              if (isReturn) addToLog('back')
              return !isReturn
            }}
            onLoadEnd={() => addToLog('loaded')}
          />
        </View>
      )}
      <Example name="What happened">
        <CommonTypography testID="hosted-page-log">{log.join(', ') || '–'}</CommonTypography>
      </Example>
    </View>
  )
}

const styles = StyleSheet.create({ tools: { gap: 8 }, page: { height: 240 } })
