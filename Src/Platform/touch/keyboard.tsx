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
import { SpaceBelowContext } from './formRoom'
import type { Keyboard } from './keyboard.types'
import { ScrollToChildContext, useScrollToChild } from './scrollToChild'

const MIN_GAP = 24

// The keyboard watcher would slow down the app's start, so it is rendered when first needed. Then
// it stays, and all screens share it: a new watcher would not know the height of an open keyboard.
let isWatcherNeeded = false
let currentKeyboard: KeyboardAnimationContext | undefined
const watcherListeners = createListeners()

function notifyWatcherListeners() {
  watcherListeners.notify()
}

export const prepareKeyboard: Keyboard['prepareKeyboard'] = () => {
  if (isWatcherNeeded) return
  isWatcherNeeded = true
  notifyWatcherListeners()
}

function useWatchedKeyboard() {
  useLayoutEffect(prepareKeyboard, [])
  return useSyncExternalStore(watcherListeners.add, () => currentKeyboard)
}

/** Watches the keyboard for the whole app. Renders nothing visible. */
export function KeyboardWatcher() {
  if (!useSyncExternalStore(watcherListeners.add, () => isWatcherNeeded)) return null
  return (
    <View style={styles.watcher}>
      <KeyboardProvider statusBarTranslucent navigationBarTranslucent>
        <KeyboardReporter />
      </KeyboardProvider>
    </View>
  )
}

let isKeyboardOpen = false
let settleCount = 0
const settleListeners = createListeners()

function reportKeyboardOpen(isOpen: boolean) {
  isKeyboardOpen = isOpen
  settleCount += 1
  settleListeners.notify()
}

/** Re-renders when the keyboard has finished opening or closing. Returns how often it has. */
export const useKeyboardSettleCount = () =>
  useSyncExternalStore(settleListeners.add, () => settleCount)

function KeyboardReporter() {
  const keyboard = useKeyboardContext()
  useLayoutEffect(() => {
    currentKeyboard = keyboard
    notifyWatcherListeners()
  }, [keyboard])
  useEffect(() => {
    const subscriptions = [
      KeyboardEvents.addListener('keyboardWillShow', () => {
        isKeyboardOpen = true
      }),
      KeyboardEvents.addListener('keyboardDidShow', () => reportKeyboardOpen(true)),
      KeyboardEvents.addListener('keyboardDidHide', () => reportKeyboardOpen(false)),
    ]
    return () => {
      for (const subscription of subscriptions) subscription.remove()
    }
  }, [])
  return null
}

/** Renders its children once the keyboard is watched: an earlier `autoFocus` would be missed. */
function WithKeyboard({ children }: { children: ReactNode }) {
  const keyboard = useWatchedKeyboard()
  return keyboard && <KeyboardContext value={keyboard}>{children}</KeyboardContext>
}

/** `spaceBelowField`: requested by the focused field, for example for its suggestions. */
export const FormScroll: Keyboard['FormScroll'] = (props) => {
  const { spaceAboveKeyboard = 0, onRefresh, refreshing = false, ...rest } = props
  const refreshColours = useRefreshColours()
  const form = useRef<KeyboardAwareScrollViewRef>(null)
  const [spaceBelowField, setSpaceBelowField] = useState(0)
  return (
    <WithKeyboard>
      <SpaceBelowContext value={setSpaceBelowField}>
        <ScrollToChildContext value={useScrollToChild(form)}>
          <KeyboardAwareScrollView
            ref={form}
            bottomOffset={MIN_GAP + Math.max(spaceAboveKeyboard, spaceBelowField)}
            keyboardShouldPersistTaps="handled"
            refreshControl={
              onRefresh && (
                <RefreshControl {...refreshColours} refreshing={refreshing} onRefresh={onRefresh} />
              )
            }
            {...rest}
          />
        </ScrollToChildContext>
      </SpaceBelowContext>
    </WithKeyboard>
  )
}

export const KeyboardLift: Keyboard['KeyboardLift'] = (props) => {
  // The content leaves space for Android's navigation bar. The open keyboard covers that bar, so
  // the content moves up by that much less.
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

/** Longest wait for the keyboard to hide. If it floats or Android closes it, no event may come. */
const MAX_HIDE_MS = 500

export const hideKeyboardThen: Keyboard['hideKeyboardThen'] = (action) => {
  hideKeyboard()
  if (!isKeyboardOpen) {
    action()
    return () => {}
  }
  const cancel = () => {
    unsubscribe()
    clearTimeout(timeout)
  }
  const finish = () => {
    cancel()
    action()
  }
  const unsubscribe = settleListeners.add(() => isKeyboardOpen || finish())
  const timeout = setTimeout(() => reportKeyboardOpen(false), MAX_HIDE_MS)
  return cancel
}

/**
 * Blurs the field first if the keyboard is hidden: on Android the field may still have the focus,
 * and focusing it again would not open the keyboard.
 */
export const focusField: Keyboard['focusField'] = (field) => {
  if (!SystemKeyboard.isVisible()) field?.blur()
  field?.focus()
}

/** The height in points, updated on each frame while the keyboard opens or closes. */
export function useKeyboardHeight(): SharedValue<number> {
  const zero = useSharedValue(0)
  const height = useWatchedKeyboard()?.reanimated.height ?? zero
  return useDerivedValue(() => -height.value)
}

const styles = StyleSheet.create({
  watcher: { position: 'absolute', width: 0, height: 0, pointerEvents: 'none' },
})
