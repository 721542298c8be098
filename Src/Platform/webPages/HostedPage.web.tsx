import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { HostedPageProps } from './HostedPage.types'
import { HostedFrame } from './hostedFrame.web'

export type { HostedPageProps } from './HostedPage.types'

export function HostedPage(props: HostedPageProps) {
  const { url, scriptAtStart, testID } = props
  const frame = useRef<HTMLIFrameElement>(null)
  const [isReady, setIsReady] = useState(false)
  const mayOpen = useEffectEvent((pageUrl: string) => props.mayOpen(pageUrl))
  const onLoadStart = useEffectEvent((pageUrl: string) => props.onLoadStart?.(pageUrl))
  const onLoadEnd = useEffectEvent(() => props.onLoadEnd?.())
  const onFail = useEffectEvent((status?: number) => props.onFail?.(status))
  useEffect(() => {
    if (!frame.current || !isReady) return
    const page = new HostedFrame(frame.current, url, {
      script: scriptAtStart,
      mayOpen: (pageUrl) => mayOpen(pageUrl),
      onLoadStart: (pageUrl) => onLoadStart(pageUrl),
      onLoadEnd: () => onLoadEnd(),
      onFail: (status) => onFail(status),
    })
    void page.load(url)
    return () => page.close()
  }, [isReady, url, scriptAtStart])
  return (
    <View testID={testID} style={styles.full}>
      <iframe
        ref={frame}
        title="page"
        // Load a blank page first: a frame's initial empty document fires no navigation events.
        src="/blank.html"
        onLoad={() => setIsReady(true)}
        style={{ border: 0, width: '100%', height: '100%', background: '#FFFFFF' }}
      />
    </View>
  )
}

const styles = StyleSheet.create({ full: { flex: 1 } })
