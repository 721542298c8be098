import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import type { WebPageProps } from './WebPage.types'

export type { WebPageHandle, WebPageProps } from './WebPage.types'

// Lets page and app call each other, as in a phone's web view. Runs before the page's scripts.
const BRIDGE = `<script>
window.ReactNativeWebView = { postMessage: (text) => parent.postMessage({ text: String(text) }, '*') }
addEventListener('message', ({ source, data }) => {
  if (source === parent && typeof window[data.name] === 'function') window[data.name](...data.args)
})
</script>`

function withBridge(html: string): string {
  const start = /<head[^>]*>/i.exec(html) ?? /<!doctype[^>]*>/i.exec(html)
  const index = start ? start.index + start[0].length : 0
  return html.slice(0, index) + BRIDGE + html.slice(index)
}

export function WebPage({ html, onMessage, onLoadEnd, height, testID, ref }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  useImperativeHandle(ref, () => ({
    call: (name, ...args) => frame.current?.contentWindow?.postMessage({ name, args }, '*'),
  }))
  const receive = useEffectEvent(({ source, data }: MessageEvent) => {
    if (source && source === frame.current?.contentWindow && typeof data?.text === 'string') {
      onMessage(data.text)
    }
  })
  useEffect(() => {
    const listener = (event: MessageEvent) => receive(event)
    window.addEventListener('message', listener)
    return () => window.removeEventListener('message', listener)
  }, [])
  return (
    <View testID={testID} style={height === undefined ? styles.full : { height }}>
      <iframe
        ref={frame}
        title="page"
        // Allows scripts, but no storage, no cookies and no access to the app's origin.
        sandbox="allow-scripts"
        srcDoc={withBridge(html)}
        onLoad={onLoadEnd}
        scrolling="no"
        style={{ border: 0, width: '100%', height: '100%' }}
      />
    </View>
  )
}

const styles = StyleSheet.create({ full: { flex: 1 } })
