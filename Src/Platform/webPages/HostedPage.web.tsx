import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { HostedPageProps } from './HostedPage.types'
import { HostedFrame } from './hostedFrame.web'

export type { HostedPageProps } from './HostedPage.types'

export function HostedPage(props: HostedPageProps) {
  const { url, scriptAtStart, testID } = props
  const frame = useRef<HTMLIFrameElement>(null)
  const [ready, setReady] = useState(false)
  const mayOpen = useEffectEvent((address: string) => props.mayOpen(address))
  const loadStart = useEffectEvent((address: string) => props.onLoadStart?.(address))
  const loadEnd = useEffectEvent(() => props.onLoadEnd?.())
  const fail = useEffectEvent((status?: number) => props.onFail?.(status))
  useEffect(() => {
    if (!frame.current || !ready) return
    const page = new HostedFrame(frame.current, url, {
      script: scriptAtStart,
      mayOpen: (address) => mayOpen(address),
      loadStart: (address) => loadStart(address),
      loadEnd: () => loadEnd(),
      fail: (status) => fail(status),
    })
    void page.go(url)
    return () => page.end()
  }, [ready, url, scriptAtStart])
  return (
    <View testID={testID} style={styles.full}>
      <iframe
        ref={frame}
        title="page"
        // Load a blank page first: a frame's initial empty document fires no navigation events.
        src="/blank.html"
        onLoad={() => setReady(true)}
        style={{ border: 0, width: '100%', height: '100%', background: '#FFFFFF' }}
      />
    </View>
  )
}

const styles = StyleSheet.create({ full: { flex: 1 } })
