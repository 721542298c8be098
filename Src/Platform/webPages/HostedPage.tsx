import { useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { WebView } from 'react-native-webview'
import type { HostedPageProps } from './HostedPage.types'
import { originOf } from './origin'

export type { HostedPageProps } from './HostedPage.types'

export function HostedPage(props: HostedPageProps) {
  const { url, scriptAtStart, mayOpen, onLoadStart, onLoadEnd, onFail, testID } = props
  const page = useRef<WebView>(null)
  // The script may hold a secret, and the view would run it in whatever page comes next.
  const script =
    scriptAtStart &&
    `if (location.origin === ${JSON.stringify(originOf(url))}) { ${scriptAtStart}\n} true`
  return (
    <View testID={testID} style={styles.full}>
      <WebView
        ref={page}
        source={{ uri: url }}
        originWhitelist={['https://*', 'http://*']}
        injectedJavaScriptBeforeContentLoaded={script}
        // A release is not told of frames at all.
        onShouldStartLoadWithRequest={({ url: address, isTopFrame }) =>
          isTopFrame === false || mayOpen(address)
        }
        // Forms are not asked about above, and a late answer there counts as a yes.
        onLoadStart={({ nativeEvent }) => {
          if (mayOpen(nativeEvent.url)) onLoadStart?.(nativeEvent.url)
          else page.current?.stopLoading()
        }}
        onLoadEnd={onLoadEnd}
        onError={() => onFail?.()}
        onHttpError={({ nativeEvent: { statusCode } }) => statusCode >= 500 && onFail?.(statusCode)}
        domStorageEnabled
        sharedCookiesEnabled
        setSupportMultipleWindows={false}
        allowFileAccess={false}
      />
    </View>
  )
}

const styles = StyleSheet.create({ full: { flex: 1 } })
