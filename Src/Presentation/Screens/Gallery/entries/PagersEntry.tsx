import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Pages } from '@/Platform/lists/Pages'
import { Thread, type ThreadHandle } from '@/Platform/lists/Thread'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { State } from './State'

const TINTS = ['#B33A5B', '#3A6FB3', '#3B8F5A', '#8A6A2F']
const keyOf = (row: number) => `${row}`

export function PagersEntry() {
  return (
    <View style={styles.column}>
      <State name="Pages">
        <PagesDemo />
      </State>
      <State name="Thread">
        <ThreadDemo />
      </State>
    </View>
  )
}

function PagesDemo() {
  const [rows, setRows] = useState([1, 2, 3, 4, 5, 6])
  const [log, setLog] = useState<string[]>([])
  const tell = (what: string) => setLog((lines) => [...lines, what])
  return (
    <View style={styles.column}>
      <View style={styles.window}>
        <Pages
          testID="pages"
          data={rows}
          keyOf={keyOf}
          renderPage={drawPage}
          onPage={(key, index) => tell(`page ${key} at ${index}`)}
          onDragStart={() => tell('drag')}
          onDragEnd={() => tell('still')}
          onEnd={() => tell('end')}
          onRefresh={() => tell('refresh')}
        />
      </View>
      <CommonButton label="Drop the first two" onPress={() => setRows(rows.slice(2))} />
      <CommonTypography testID="pages-log">{log.join(', ')}</CommonTypography>
    </View>
  )
}

const drawPage = (row: number) => (
  <View style={[styles.page, { backgroundColor: TINTS[row % TINTS.length] }]}>
    <CommonTypography>Page {row}</CommonTypography>
  </View>
)

function ThreadDemo() {
  const [rows, setRows] = useState(() => Array.from({ length: 30 }, (_, at) => 100 - at))
  const [away, setAway] = useState(false)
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
              setRows([...rows, ...Array.from({ length: 10 }, (_, at) => oldest - 1 - at)])
          }}
          onAtNewest={(atNewest) => setAway(!atNewest)}
        />
      </View>
      <CommonButton label="A new message" onPress={() => setRows([newest + 1, ...rows])} />
      {away && (
        <CommonButton label="To the newest" onPress={() => thread.current?.toNewest(true)} />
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
