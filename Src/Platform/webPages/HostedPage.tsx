import { useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { WebView } from 'react-native-webview'
import type { HostedPageProps, PageScript } from './HostedPage.types'

export type { HostedPageProps } from './HostedPage.types'

/**
 * The view would run it in whatever page comes next, which may have put its own calls in the place of
 * the usual ones: hence nothing but comparisons before the script.
 */
function guarded({ text, origins }: PageScript): string {
  const isMeant = origins.map((origin) => `location.origin === ${JSON.stringify(origin)}`)
  return `if (${isMeant.join(' || ')}) { ${text}\n} true`
}

export function HostedPage(props: HostedPageProps) {
  const { url, scriptAtStart, mayOpen, onLoadStart, onLoadEnd, onFail, testID } = props
  const page = useRef<WebView>(null)
  return (
    <View testID={testID} style={styles.full}>
      <WebView
        ref={page}
        source={{ uri: url }}
        originWhitelist={['https://*', 'http://*']}
        injectedJavaScriptBeforeContentLoaded={scriptAtStart && guarded(scriptAtStart)}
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
        // Otherwise any page learns where the phone is, without a question.
        geolocationEnabled={false}
        sharedCookiesEnabled
        setSupportMultipleWindows={false}
        allowFileAccess={false}
      />
    </View>
  )
}

const styles = StyleSheet.create({ full: { flex: 1 } })
