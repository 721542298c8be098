import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Pages } from '@/Platform/lists/Pages'
import { Thread, type ThreadHandle } from '@/Platform/lists/Thread'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { Example } from './Example'

const PAGE_COLOURS = ['#B33A5B', '#3A6FB3', '#3B8F5A', '#8A6A2F']
const keyOf = (row: number) => `${row}`

export function PagersEntry() {
  return (
    <View style={styles.column}>
      <Example name="Pages">
        <PagesDemo />
      </Example>
      <Example name="Thread">
        <ThreadDemo />
      </Example>
    </View>
  )
}

function PagesDemo() {
  const [rows, setRows] = useState([1, 2, 3, 4, 5, 6])
  const [log, setLog] = useState<string[]>([])
  const addToLog = (entry: string) => setLog((lines) => [...lines, entry])
  return (
    <View style={styles.column}>
      <View style={styles.window}>
        <Pages
          testID="pages"
          data={rows}
          keyOf={keyOf}
          renderPage={drawPage}
          onPage={(key, index) => addToLog(`page ${key} at ${index}`)}
          onDragStart={() => addToLog('drag')}
          onDragEnd={() => addToLog('still')}
          onEnd={() => addToLog('end')}
          onRefresh={() => addToLog('refresh')}
        />
      </View>
      <CommonButton label="Drop the first two" onPress={() => setRows(rows.slice(2))} />
      <CommonTypography testID="pages-log">{log.join(', ')}</CommonTypography>
    </View>
  )
}

const drawPage = (row: number) => (
  <View style={[styles.page, { backgroundColor: PAGE_COLOURS[row % PAGE_COLOURS.length] }]}>
    <CommonTypography>Page {row}</CommonTypography>
  </View>
)

/** The messages are numbers: at first 100 is the newest one. The oldest one is 41. */
function ThreadDemo() {
  const [rows, setRows] = useState(() => Array.from({ length: 30 }, (_, i) => 100 - i))
  const [isScrolledUp, setScrolledUp] = useState(false)
  const thread = useRef<ThreadHandle>(null)
  const newest = rows[0] ?? 0
  const oldest = rows.at(-1) ?? 0
  return (
    <View style={styles.column}>
      <View style={styles.window}>
        <Thread
          ref={thread}
          testID="thread"
          data={rows}
          keyOf={keyOf}
          renderItem={drawMessage}
          onEnd={() => {
            if (oldest > 41)
              setRows([...rows, ...Array.from({ length: 10 }, (_, i) => oldest - 1 - i)])
          }}
          onAtNewest={(atNewest) => setScrolledUp(!atNewest)}
        />
      </View>
      <CommonButton label="A new message" onPress={() => setRows([newest + 1, ...rows])} />
      {isScrolledUp && (
        <CommonButton label="To the newest" onPress={() => thread.current?.scrollToNewest(true)} />
      )}
    </View>
  )
}

const drawMessage = (row: number) => (
  <View style={[styles.message, { height: 40 + (row % 3) * 20 }]}>
    <CommonTypography>Message {row}</CommonTypography>
  </View>
)

const styles = StyleSheet.create({
  column: { gap: 12 },
  window: { height: 360 },
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  message: { justifyContent: 'center', paddingHorizontal: 12 },
})
