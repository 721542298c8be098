import { useImperativeHandle, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { WebView } from 'react-native-webview'
import { openExternalLink } from '../otherApps/links'
import type { WebPageProps } from './WebPage.types'

export type { WebPageHandle, WebPageProps } from './WebPage.types'

/** The URL that the page claims to come from: servers of map tiles refuse pages without one. */
const baseUrl = process.env.EXPO_PUBLIC_WEB_DOMAIN || undefined

export function WebPage({ html, onMessage, onLoadEnd, height, testID, ref }: WebPageProps) {
  const page = useRef<WebView>(null)
  useImperativeHandle(ref, () => ({
    call(name, ...args) {
      const target = `window[${JSON.stringify(name)}]`
      // Older JavaScript engines read these two characters as line breaks within a string.
      const argsJson = JSON.stringify(args).replace(/[\u2028\u2029]/g, ' ')
      page.current?.injectJavaScript(
        `typeof ${target} === 'function' && ${target}(...${argsJson}); true`,
      )
    },
  }))
  return (
    <View testID={testID} style={height === undefined ? styles.full : { height }}>
      <WebView
        ref={page}
        source={{ html, baseUrl }}
        originWhitelist={['*']}
        onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
        onLoadEnd={onLoadEnd}
        onShouldStartLoadWithRequest={({ url, isTopFrame }) => {
          // Release builds leave out `isTopFrame`: there frames open outside the app, as links do.
          if (isTopFrame === false || url.startsWith('about:') || url.startsWith('data:'))
            return true
          void openExternalLink(url)
          return false
        }}
        scrollEnabled={false}
        overScrollMode="never"
        setSupportMultipleWindows={false}
        allowFileAccess={false}
        geolocationEnabled={false}
        style={styles.page}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  full: { flex: 1 },
  page: { backgroundColor: 'transparent' },
})
