import { useSyncExternalStore } from 'react'
import { Pressable, StyleSheet, Text, View } from 'react-native'
import { isHomeScreenVisible, onAppState, returnToApp } from './appState.web'

/** Imitates a phone's home screen in the browser, after the person has left the app. */
export function PhoneHomeScreen() {
  const visible = useSyncExternalStore(onAppState, isHomeScreenVisible)
  return (
    visible && (
      <View style={styles.screen}>
        <Pressable role="button" onPress={returnToApp} style={styles.app}>
          <View style={styles.icon}>
            <Text style={styles.letter}>T</Text>
          </View>
          <Text style={styles.name}>Tarnivel</Text>
        </Pressable>
      </View>
    )
  )
}

const styles = StyleSheet.create({
  screen: {
    position: 'absolute',
    inset: 0,
    zIndex: 1,
    justifyContent: 'flex-end',
    padding: 32,
    backgroundColor: '#26324B',
  },
  app: { alignItems: 'center', gap: 8, width: 72 },
  icon: {
    width: 60,
    height: 60,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FF4E8C',
  },
  letter: { color: '#FFFFFF', fontSize: 30, fontWeight: '700' },
  name: { color: '#FFFFFF', fontSize: 13 },
})
