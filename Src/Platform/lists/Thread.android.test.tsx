import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { View } from 'react-native'
import { scrollerOf } from '../../../scripts/jest/lists'
import { CoveredContext } from './rowsInPlace'
import { Thread } from './Thread'

const thread = (data: string[], isCovered = false) => (
  <CoveredContext value={isCovered}>
    <Thread
      testID="thread"
      data={data}
      keyOf={(row) => row}
      renderItem={(row) => <View testID={row} style={{ height: row === 'long' ? 3000 : 60 }} />}
      bottom={<View style={{ height: 20 }} />}
    />
  </CoveredContext>
)

const advance = () => {
  for (let frame = 0; frame < 25; frame++) act(() => void jest.advanceTimersByTime(16))
}
const scroller = () => scrollerOf(screen.getByTestId('thread'))
function open(data: string[]) {
  render(thread(data))
  advance()
}
function change(data: string[], isCovered?: boolean) {
  screen.rerender(thread(data, isCovered))
  advance()
}
function scrollTo(y: number) {
  fireEvent.scroll(screen.getByTestId('thread'), { nativeEvent: { contentOffset: { x: 0, y } } })
  advance()
}
/** The messages in view, from the bottom up; `undefined` for space where rows are missing. */
function inView() {
  const { rows, top: from, height: length } = scroller()
  return rows
    .slice(1)
    .filter(({ top, height }) => top + height > from && top < from + length)
    .map(({ name }) => name)
}

beforeEach(() => void jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test('a long message that fills the window stays in its place when newer ones come', () => {
  open(['last', 'long', 'first'])
  scrollTo(1500)
  change(['new', 'newer', 'last', 'long', 'first'])
  expect(scroller().top).toBe(1500 + 2 * 60)
})

test.each([
  ['at the newest message the thread scrolls to new ones', 30, 0],
  ['further up, new messages do not move the thread', 50, 110],
])('%s', (_, from, to) => {
  const messages = Array.from({ length: 30 }, (_, i) => `${i}`)
  open(messages)
  scrollTo(from)
  change(['new', ...messages])
  expect(scroller().top).toBe(to)
})

test.each([
  ['new messages are in view if the newest one was', 0],
  ['older messages that were in view still are', 600],
])('after another screen has covered the thread, %s', (_, top) => {
  const messages = Array.from({ length: 60 }, (_, i) => `${i}`)
  open(messages)
  scrollTo(top)
  const first = inView()[0]
  change(messages, true)
  scroller().isInWindow = false
  const newMessages = Array.from({ length: 12 }, (_, i) => `new ${i}`)
  for (let i = newMessages.length - 1; i >= 0; i--)
    change([...newMessages.slice(i), ...messages], true)
  scroller().isInWindow = true
  change([...newMessages, ...messages])
  expect(inView()[0]).toBe(top ? first : 'new 0')
  expect(inView()).not.toContain(undefined)
})
