import {
  type ReactNode,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { RefreshControl, StyleSheet, Keyboard as SystemKeyboard, View } from 'react-native'
import {
  type KeyboardAnimationContext,
  KeyboardAvoidingView,
  KeyboardAwareScrollView,
  type KeyboardAwareScrollViewRef,
  KeyboardContext,
  KeyboardEvents,
  KeyboardProvider,
  useKeyboardContext,
} from 'react-native-keyboard-controller'
import { type SharedValue, useDerivedValue, useSharedValue } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { createListeners } from '@/Platform/listeners'
import { useRefreshColours } from '../lists/flatLists'
import { FormRoom } from './formRoom'
import type { Keyboard } from './keyboard.types'
import { RevealContext, useRevealIn } from './reveal'

const GAP = 24

// Watching the keyboard costs a good part of the app's start, so it begins with the first screen that
// makes room for one. It never ends, and there is one watcher only: another would miss how far a
// keyboard is up that was there before.
let isWanted = false
let watched: KeyboardAnimationContext | undefined
const listeners = createListeners()

function notify() {
  listeners.notify()
}

export const prepareKeyboard: Keyboard['prepareKeyboard'] = () => {
  if (isWanted) return
  isWanted = true
  notify()
}

function useWatchedKeyboard() {
  useLayoutEffect(prepareKeyboard, [])
  return useSyncExternalStore(listeners.add, () => watched)
}

/** A part of the window that shows nothing. */
export function KeyboardWatcher() {
  if (!useSyncExternalStore(listeners.add, () => isWanted)) return null
  return (
    <View style={styles.watcher}>
      <KeyboardProvider statusBarTranslucent navigationBarTranslucent>
        <Handover />
      </KeyboardProvider>
    </View>
  )
}

let isUp = false
let rests = 0
const resting = createListeners()

function rest(isThere: boolean) {
  isUp = isThere
  rests += 1
  resting.notify()
}

/** Grows each time that the keyboard has come or gone, and with it whatever makes room for it. */
export const useKeyboardRests = () => useSyncExternalStore(resting.add, () => rests)

function Handover() {
  const keyboard = useKeyboardContext()
  useLayoutEffect(() => {
    watched = keyboard
    notify()
  }, [keyboard])
  useEffect(() => {
    const events = [
      KeyboardEvents.addListener('keyboardWillShow', () => {
        isUp = true
      }),
      KeyboardEvents.addListener('keyboardDidShow', () => rest(true)),
      KeyboardEvents.addListener('keyboardDidHide', () => rest(false)),
    ]
    return () => {
      for (const event of events) event.remove()
    }
  }, [])
  return null
}

/** A field that takes the focus as it comes would be missed by a watcher that comes after it. */
function WithKeyboard({ children }: { children: ReactNode }) {
  const keyboard = useWatchedKeyboard()
  return keyboard && <KeyboardContext value={keyboard}>{children}</KeyboardContext>
}

export const FormScroll: Keyboard['FormScroll'] = (props) => {
  const { below = 0, onRefresh, refreshing = false, ...rest } = props
  const refreshColours = useRefreshColours()
  const form = useRef<KeyboardAwareScrollViewRef>(null)
  const [room, setRoom] = useState(0)
  return (
    <WithKeyboard>
      <FormRoom value={setRoom}>
        <RevealContext value={useRevealIn(form)}>
          <KeyboardAwareScrollView
            ref={form}
            bottomOffset={GAP + Math.max(below, room)}
            keyboardShouldPersistTaps="handled"
            refreshControl={
              onRefresh && (
                <RefreshControl {...refreshColours} refreshing={refreshing} onRefresh={onRefresh} />
              )
            }
            {...rest}
          />
        </RevealContext>
      </FormRoom>
    </WithKeyboard>
  )
}

export const KeyboardLift: Keyboard['KeyboardLift'] = (props) => {
  // What stands at its foot keeps clear of the system's bar, which the keyboard covers.
  const { bottom } = useSafeAreaInsets()
  return (
    <WithKeyboard>
      <KeyboardAvoidingView
        behavior="padding"
        automaticOffset
        keyboardVerticalOffset={-bottom}
        {...props}
      />
    </WithKeyboard>
  )
}

export const hideKeyboard: Keyboard['hideKeyboard'] = () => {
  SystemKeyboard.dismiss()
}

/** A keyboard that floats, or that the system takes away, may go without a word. */
const LONGEST_WAY_MS = 500

export const afterKeyboard: Keyboard['afterKeyboard'] = (act) => {
  hideKeyboard()
  if (!isUp) {
    act()
    return () => {}
  }
  const stop = () => {
    forget()
    clearTimeout(late)
  }
  const go = () => {
    stop()
    act()
  }
  const forget = resting.add(() => isUp || go())
  const late = setTimeout(() => rest(false), LONGEST_WAY_MS)
  return stop
}

/** Android keeps the focus in a field whose keyboard the person has put away. */
export const typeInto: Keyboard['typeInto'] = (field) => {
  if (!SystemKeyboard.isVisible()) field?.blur()
  field?.focus()
}

/** In points, at each moment of its movement. */
export function useKeyboardHeight(): SharedValue<number> {
  const none = useSharedValue(0)
  const height = useWatchedKeyboard()?.reanimated.height ?? none
  return useDerivedValue(() => -height.value)
}

const styles = StyleSheet.create({
  watcher: { position: 'absolute', width: 0, height: 0, pointerEvents: 'none' },
})
