import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { type SharedValue, useSharedValue } from 'react-native-reanimated'
import { RefreshMark } from '../lists/RefreshMark'
import { FormRoom } from './formRoom'
import type { Keyboard } from './keyboard.types'
import { RevealContext, useRevealIn } from './reveal'

// No watcher: a browser itself scrolls the page when the keyboard would cover the focused field.

export const KeyboardWatcher = () => null

export const prepareKeyboard: Keyboard['prepareKeyboard'] = () => {}

export const FormScroll: Keyboard['FormScroll'] = (props) => {
  const { below: _below, onRefresh, refreshing, ...rest } = props
  const form = useRef<ScrollView>(null)
  const list = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    list.current = form.current?.getScrollableNode() as HTMLElement
  }, [])
  const [room, setRoom] = useState(0)
  useEffect(() => {
    const field = document.activeElement
    if (room === 0 || !field || !list.current?.contains(field)) return
    const missing =
      field.getBoundingClientRect().bottom + room - list.current.getBoundingClientRect().bottom
    if (missing > 0) list.current.scrollBy({ top: missing, behavior: 'smooth' })
  }, [room])
  return (
    <FormRoom value={setRoom}>
      <RevealContext value={useRevealIn(form)}>
        <ScrollView ref={form} keyboardShouldPersistTaps="handled" {...rest} />
        {onRefresh && <RefreshMark list={list} refreshing={refreshing} onRefresh={onRefresh} />}
      </RevealContext>
    </FormRoom>
  )
}

export const KeyboardLift: Keyboard['KeyboardLift'] = (props) => <View {...props} />

function takesText(target: EventTarget | null): boolean {
  return target instanceof HTMLElement && target.matches('input, textarea, [contenteditable]')
}

/** Whether an input has the focus: devices with an on-screen keyboard usually show it then. */
export const isKeyboardShown = (): boolean => takesText(document.activeElement)

export const hideKeyboard: Keyboard['hideKeyboard'] = () => {
  const { activeElement } = document
  if (takesText(activeElement)) (activeElement as HTMLElement).blur()
}

/** Does not wait: what `act` opens takes the focus, which also hides the keyboard. */
export const afterKeyboard: Keyboard['afterKeyboard'] = (act) => {
  act()
  return () => {}
}

export const typeInto: Keyboard['typeInto'] = (field) => field?.focus()

export function useKeyboardHeight(): SharedValue<number> {
  return useSharedValue(0)
}
