import { useEffect, useRef, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { type SharedValue, useSharedValue } from 'react-native-reanimated'
import { FormRoom } from './formRoom'
import type { Keyboard } from './keyboard.types'
import { RevealContext, useRevealIn } from './reveal'

// A browser moves the page itself when a keyboard covers the field.

export const KeyboardWatcher = () => null

export const prepareKeyboard: Keyboard['prepareKeyboard'] = () => {}

export const FormScroll: Keyboard['FormScroll'] = ({ below: _below, ...props }) => {
  const form = useRef<ScrollView>(null)
  const [room, setRoom] = useState(0)
  useEffect(() => {
    const list = form.current?.getScrollableNode() as HTMLElement | undefined
    const field = document.activeElement
    if (room === 0 || !field || !list?.contains(field)) return
    const missing =
      field.getBoundingClientRect().bottom + room - list.getBoundingClientRect().bottom
    if (missing > 0) list.scrollBy({ top: missing, behavior: 'smooth' })
  }, [room])
  return (
    <FormRoom value={setRoom}>
      <RevealContext value={useRevealIn(form)}>
        <ScrollView ref={form} keyboardShouldPersistTaps="handled" {...props} />
      </RevealContext>
    </FormRoom>
  )
}

export const KeyboardLift: Keyboard['KeyboardLift'] = (props) => <View {...props} />

function takesText(target: EventTarget | null): boolean {
  return target instanceof HTMLElement && target.matches('input, textarea, [contenteditable]')
}

/** Where it is a part of the screen: while a field has the focus. */
export const isKeyboardShown = (): boolean => takesText(document.activeElement)

export const hideKeyboard: Keyboard['hideKeyboard'] = () => {
  const { activeElement } = document
  if (takesText(activeElement)) (activeElement as HTMLElement).blur()
}

export function useKeyboardHeight(): SharedValue<number> {
  return useSharedValue(0)
}
