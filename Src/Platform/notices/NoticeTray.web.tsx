import { useEffect, useState, useSyncExternalStore } from 'react'
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native'
import { usePlatformTheme } from '../look/look'
import { onBack } from '../touch/back'
import { pressInTray, removeFromTray, type TrayEntry, trayState, watchTray } from './tray.web'

/**
 * The phone's notification tray in the browser build. Important notifications appear for a moment;
 * the handle at the top of the screen opens the whole tray.
 */
export function NoticeTray() {
  const { entries, popupId } = useSyncExternalStore(watchTray, trayState)
  const [isOpen, setOpen] = useState(false)
  const { colours, fonts, words } = usePlatformTheme()
  useEffect(() => {
    if (!isOpen) return
    return onBack(() => {
      setOpen(false)
      return true
    })
  }, [isOpen])
  if (entries.length === 0) return null

  const visibleEntries = isOpen ? entries : entries.filter(({ notice }) => notice.id === popupId)
  const press = (entry: TrayEntry) => {
    setOpen(false)
    pressInTray(entry)
  }
  return (
    <View style={[styles.container, isOpen && styles.fullHeight]}>
      {isOpen && (
        <Pressable
          aria-hidden
          tabIndex={-1}
          onPress={() => setOpen(false)}
          style={[StyleSheet.absoluteFill, { backgroundColor: colours.backdrop }]}
        />
      )}
      {visibleEntries.length > 0 && (
        <ScrollView style={styles.list} contentContainerStyle={styles.content}>
          <View role="list" aria-label={words.notices} style={styles.rows}>
            {visibleEntries.map((entry) => (
              <Row key={entry.notice.id} entry={entry} onPress={() => press(entry)} />
            ))}
          </View>
          {isOpen && (
            <Pressable
              role="button"
              onPress={() => {
                setOpen(false)
                removeFromTray(({ notice }) => !notice.ongoing)
              }}
              style={[styles.clear, { backgroundColor: colours.card }]}
            >
              <Text style={[styles.body, fonts.medium, { color: colours.text }]}>
                {words.clearAll}
              </Text>
            </Pressable>
          )}
        </ScrollView>
      )}
      {visibleEntries.length === 0 && (
        <Pressable
          role="button"
          aria-label={`${words.notices}: ${entries.length}`}
          onPress={() => setOpen(true)}
          style={styles.handle}
        >
          <View style={[styles.handleBar, { backgroundColor: colours.accent }]} />
        </Pressable>
      )}
    </View>
  )
}

function Row({ entry, onPress }: { entry: TrayEntry; onPress(): void }) {
  const { title, body, progress } = entry.notice
  const { colours, fonts } = usePlatformTheme()
  return (
    <View role="listitem">
      <Pressable
        role="button"
        onPress={onPress}
        style={[styles.card, { backgroundColor: colours.card, borderColor: colours.line }]}
      >
        <Text style={[styles.title, fonts.medium, { color: colours.text }]}>{title}</Text>
        {!!body && (
          <Text style={[styles.body, fonts.regular, { color: colours.faintText }]}>{body}</Text>
        )}
        {progress !== undefined && (
          <View
            role="progressbar"
            aria-valuenow={progress === 'busy' ? undefined : Math.round(progress * 100)}
            style={[styles.track, { backgroundColor: colours.line }]}
          >
            <View
              style={[
                styles.filled,
                { backgroundColor: colours.accent },
                { width: progress === 'busy' ? '100%' : `${progress * 100}%` },
                progress === 'busy' && styles.busy,
              ]}
            />
          </View>
        )}
      </Pressable>
    </View>
  )
}

const styles = StyleSheet.create({
  container: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    zIndex: 2,
    pointerEvents: 'box-none',
  },
  fullHeight: { bottom: 0 },
  list: { flexGrow: 0, maxHeight: '100%', pointerEvents: 'box-none' },
  content: { gap: 8, padding: 8, paddingBottom: 24 },
  rows: { gap: 8 },
  card: {
    gap: 2,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderRadius: 20,
    borderWidth: StyleSheet.hairlineWidth,
    boxShadow: '0 6px 24px rgba(0, 0, 0, 0.18)',
  },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  body: { fontSize: 13, lineHeight: 18 },
  track: { height: 4, borderRadius: 2, marginTop: 6, overflow: 'hidden' },
  filled: { height: 4, borderRadius: 2 },
  busy: { opacity: 0.5 },
  clear: { alignSelf: 'flex-end', borderRadius: 16, paddingVertical: 8, paddingHorizontal: 16 },
  // As small as possible, because it covers the app's own header.
  handle: { alignSelf: 'center', width: 48, height: 12, alignItems: 'center', paddingTop: 3 },
  handleBar: { width: 28, height: 5, borderRadius: 3 },
})
