import { StyleSheet, View } from 'react-native'
import type { HostedPageProps } from './HostedPage.types'

export type { HostedPageProps } from './HostedPage.types'

export function HostedPage({ url, mayOpen, onLoadEnd, testID }: HostedPageProps) {
  return (
    <View testID={testID} style={styles.full}>
      {mayOpen(url) && (
        <iframe
          title="page"
          src={url}
          onLoad={onLoadEnd}
          style={{ border: 0, width: '100%', height: '100%' }}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({ full: { flex: 1 } })
