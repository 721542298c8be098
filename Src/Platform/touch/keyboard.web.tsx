import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { type SharedValue, useSharedValue } from 'react-native-reanimated'
import { RefreshSpinner } from '../lists/RefreshSpinner'
import { SpaceBelowContext } from './formRoom'
import type { Keyboard } from './keyboard.types'
import { ScrollToChildContext, useScrollToChild } from './scrollToChild'

// No watcher: a browser itself scrolls the page when the keyboard would cover the focused field.

export const KeyboardWatcher = () => null

export const prepareKeyboard: Keyboard['prepareKeyboard'] = () => {}

/**
 * Leaves the keyboard to the browser, so `spaceAboveKeyboard` is unused. `spaceBelowField`: what the
 * form has to keep visible below the focused field, for example for suggestions.
 */
export const FormScroll: Keyboard['FormScroll'] = (props) => {
  const { spaceAboveKeyboard: _unused, onRefresh, refreshing, ...rest } = props
  const form = useRef<ScrollView>(null)
  const scrollElement = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    scrollElement.current = form.current?.getScrollableNode() as HTMLElement
  }, [])
  const [spaceBelowField, setSpaceBelowField] = useState(0)
  useEffect(() => {
    const field = document.activeElement
    if (spaceBelowField === 0 || !field || !scrollElement.current?.contains(field)) return
    const hiddenHeight =
      field.getBoundingClientRect().bottom +
      spaceBelowField -
      scrollElement.current.getBoundingClientRect().bottom
    if (hiddenHeight > 0) scrollElement.current.scrollBy({ top: hiddenHeight, behavior: 'smooth' })
  }, [spaceBelowField])
  return (
    <SpaceBelowContext value={setSpaceBelowField}>
      <ScrollToChildContext value={useScrollToChild(form)}>
        <ScrollView ref={form} keyboardShouldPersistTaps="handled" {...rest} />
        {onRefresh && (
          <RefreshSpinner list={scrollElement} refreshing={refreshing} onRefresh={onRefresh} />
        )}
      </ScrollToChildContext>
    </SpaceBelowContext>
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
