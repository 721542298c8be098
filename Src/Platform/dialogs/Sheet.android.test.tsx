import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { createRef } from 'react'
import { Text } from 'react-native'
import { KeyboardEvents } from 'react-native-keyboard-controller'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { pressBack } from '../touch/backHandlers'
import { KeyboardWatcher, prepareKeyboard } from '../touch/keyboard'
import { OverlayRoot } from './Overlay'
import { Sheet, type SheetHandle } from './Sheet'

const mockArrivals: (() => void)[] = []

// Calls `onChange` only when a test says so: on a busy phone the real sheet may never open.
jest.mock('@gorhom/bottom-sheet', () => {
  const { useEffect } = jest.requireActual('react')
  const SilentSheet = ({
    children,
    onChange,
  }: {
    children: React.ReactNode
    onChange(index: number): void
  }) => {
    useEffect(() => {
      mockArrivals.push(() => onChange(0))
    }, [onChange])
    return children
  }
  return { __esModule: true, default: SilentSheet }
})

beforeEach(() => {
  jest.useFakeTimers()
  mockArrivals.length = 0
})
afterEach(() => jest.useRealTimers())

const frame = { x: 0, y: 0, width: 360, height: 640 }
const metrics = { frame, insets: { top: 0, right: 0, bottom: 0, left: 0 } }

const open = (onClose: () => void) =>
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      <OverlayRoot>
        <Text>feed</Text>
        <Sheet visible onClose={onClose} heights={['50%']}>
          <Text>choices</Text>
        </Sheet>
      </OverlayRoot>
    </SafeAreaProvider>,
  )

// `includeHiddenElements`: in tests the sheet is inside the view that it hides from screen readers.
// On a phone it is not.
const shown = () => screen.queryByText('choices', { includeHiddenElements: true })

function advance(ms: number) {
  for (let elapsed = 0; elapsed < ms; elapsed += 250) act(() => jest.advanceTimersByTime(250))
}

test('a sheet that does not open is mounted again, and closes after the last try', () => {
  const onClose = jest.fn()
  open(onClose)
  const sheet = screen.getByText('choices', { includeHiddenElements: true })
  fireEvent(sheet, 'layout', { nativeEvent: { layout: frame } })
  advance(12_500)
  expect(shown()).not.toBeNull()
  expect(onClose).not.toHaveBeenCalled()
  advance(1000)
  expect(shown()).toBeNull()
  expect(onClose).toHaveBeenCalledTimes(1)
})

test.each([
  ['is closing', false],
  ['moves on to its next content', true],
])('the second press of a double tap is ignored in a sheet that %s', (_, changesContent) => {
  const choose = jest.fn()
  const handle = createRef<SheetHandle>()
  const sheet = (visible: boolean) => (
    <SafeAreaProvider initialMetrics={metrics}>
      <OverlayRoot>
        <Sheet ref={handle} visible={visible} onClose={() => {}} heights={['50%', '80%']}>
          <Text onPress={choose}>choices</Text>
        </Sheet>
      </OverlayRoot>
    </SafeAreaProvider>
  )
  const { rerender } = render(sheet(true))
  const press = () => fireEvent.press(screen.getByText('choices', { includeHiddenElements: true }))
  press()
  if (changesContent) act(() => handle.current?.jumpTo(1))
  else rerender(sheet(false))
  press()
  expect(choose).toHaveBeenCalledTimes(1)
})

test.each([false, true])('the back button closes a sheet, fully open: %s', (hasOpened) => {
  const onClose = jest.fn()
  open(onClose)
  if (hasOpened) act(() => mockArrivals.at(-1)?.())
  advance(5000 * Number(hasOpened))
  act(() => void pressBack())
  advance(1000)
  expect(onClose).toHaveBeenCalledTimes(1)
  expect(shown()).toBeNull()
})

describe('while the keyboard is open', () => {
  const emit = (event: string) =>
    act(() => {
      const calls = jest.mocked(KeyboardEvents.addListener).mock.calls as [string, () => void][]
      for (const [name, listener] of calls) if (name === event) listener()
    })
  const sheet = (visible: boolean) => (
    <SafeAreaProvider initialMetrics={metrics}>
      <KeyboardWatcher />
      <OverlayRoot>
        <Sheet visible={visible} onClose={() => {}} heights={['50%']}>
          <Text>choices</Text>
        </Sheet>
      </OverlayRoot>
    </SafeAreaProvider>
  )

  test.each([
    ['opens once the keyboard is hidden', () => emit('keyboardDidHide'), true],
    ['opens after a while if the keyboard sends no event', () => advance(1000), true],
    ['stays closed if it was closed meanwhile', () => screen.rerender(sheet(false)), false],
  ])('a sheet %s', (_, happens, isOpen) => {
    act(prepareKeyboard)
    render(sheet(false))
    emit('keyboardWillShow')
    screen.rerender(sheet(true))
    advance(250)
    expect(shown()).toBeNull()
    happens()
    expect(shown() !== null).toBe(isOpen)
    emit('keyboardDidHide')
    advance(1000)
    expect(shown() !== null).toBe(isOpen)
  })

  test('a keyboard that was hidden without an event delays only the first sheet', () => {
    act(prepareKeyboard)
    render(sheet(false))
    emit('keyboardWillShow')
    screen.rerender(sheet(true))
    advance(1000)
    screen.rerender(sheet(false))
    advance(2000)
    expect(shown()).toBeNull()
    screen.rerender(sheet(true))
    expect(shown()).not.toBeNull()
  })
})
