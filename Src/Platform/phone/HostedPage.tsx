import { useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { WebView } from 'react-native-webview'
import type { HostedPageProps } from './HostedPage.types'

export type { HostedPageProps } from './HostedPage.types'

export function HostedPage(props: HostedPageProps) {
  const { url, scriptAtStart, mayOpen, onLoadStart, onLoadEnd, testID } = props
  const page = useRef<WebView>(null)
  return (
    <View testID={testID} style={styles.full}>
      <WebView
        ref={page}
        source={{ uri: url }}
        originWhitelist={['https://*', 'http://*']}
        injectedJavaScriptBeforeContentLoaded={scriptAtStart}
        onShouldStartLoadWithRequest={({ url: address, isTopFrame }) =>
          !isTopFrame || mayOpen(address)
        }
        // Forms are not asked about above, and a late answer there counts as a yes.
        onLoadStart={({ nativeEvent }) => {
          if (mayOpen(nativeEvent.url)) onLoadStart?.(nativeEvent.url)
          else page.current?.stopLoading()
        }}
        onLoadEnd={onLoadEnd}
        domStorageEnabled
        sharedCookiesEnabled
        setSupportMultipleWindows={false}
        allowFileAccess={false}
      />
    </View>
  )
}

const styles = StyleSheet.create({ full: { flex: 1 } })
