import { useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { WebView } from 'react-native-webview'
import type { HostedPageProps, PageScript } from './HostedPage.types'

export type { HostedPageProps } from './HostedPage.types'

/**
 * Lets the script run only on its own origins: the web view injects it into every page. The check
 * calls no functions, as a foreign page may have replaced the built-in ones.
 */
function withOriginCheck({ text, origins }: PageScript): string {
  const originChecks = origins.map((origin) => `location.origin === ${JSON.stringify(origin)}`)
  return `if (${originChecks.join(' || ')}) { ${text}\n} true`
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
        injectedJavaScriptBeforeContentLoaded={scriptAtStart && withOriginCheck(scriptAtStart)}
        // Release builds leave out `isTopFrame`: there the URLs of frames are checked too.
        onShouldStartLoadWithRequest={({ url: pageUrl, isTopFrame }) =>
          isTopFrame === false || mayOpen(pageUrl)
        }
        // Check again: forms skip the check above, and the page loads anyway if that check is slow.
        onLoadStart={({ nativeEvent }) => {
          if (mayOpen(nativeEvent.url)) onLoadStart?.(nativeEvent.url)
          else page.current?.stopLoading()
        }}
        onLoadEnd={onLoadEnd}
        onError={() => onFail?.()}
        onHttpError={({ nativeEvent: { statusCode } }) => statusCode >= 500 && onFail?.(statusCode)}
        domStorageEnabled
        // Otherwise any page could read the phone's location without asking.
        geolocationEnabled={false}
        sharedCookiesEnabled
        setSupportMultipleWindows={false}
        allowFileAccess={false}
      />
    </View>
  )
}

const styles = StyleSheet.create({ full: { flex: 1 } })
