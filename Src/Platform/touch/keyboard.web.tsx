import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { type SharedValue, useSharedValue } from 'react-native-reanimated'
import { RefreshSpinner } from '../lists/RefreshSpinner'
import { FormSpaceContext } from './formRoom'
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
  const [space, setSpace] = useState(0)
  useEffect(() => {
    const field = document.activeElement
    if (space === 0 || !field || !list.current?.contains(field)) return
    const hiddenHeight =
      field.getBoundingClientRect().bottom + space - list.current.getBoundingClientRect().bottom
    if (hiddenHeight > 0) list.current.scrollBy({ top: hiddenHeight, behavior: 'smooth' })
  }, [space])
  return (
    <FormSpaceContext value={setSpace}>
      <RevealContext value={useRevealIn(form)}>
        <ScrollView ref={form} keyboardShouldPersistTaps="handled" {...rest} />
        {onRefresh && <RefreshSpinner list={list} refreshing={refreshing} onRefresh={onRefresh} />}
      </RevealContext>
    </FormSpaceContext>
  )
}

export const KeyboardLift: Keyboard['KeyboardLift'] = (props) => <View {...props} />

function isTextField(target: EventTarget | null): boolean {
  return target instanceof HTMLElement && target.matches('input, textarea, [contenteditable]')
}

/** Whether an input has the focus: devices with an on-screen keyboard usually show it then. */
export const isKeyboardShown = (): boolean => isTextField(document.activeElement)

export const hideKeyboard: Keyboard['hideKeyboard'] = () => {
  const { activeElement } = document
  if (isTextField(activeElement)) (activeElement as HTMLElement).blur()
}

/** Does not wait: what `action` opens takes the focus, which also hides the keyboard. */
export const hideKeyboardThen: Keyboard['hideKeyboardThen'] = (action) => {
  action()
  return () => {}
}

export const focusField: Keyboard['focusField'] = (field) => field?.focus()

export function useKeyboardHeight(): SharedValue<number> {
  return useSharedValue(0)
}
