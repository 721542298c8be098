import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { View } from 'react-native'
import { scrollerOf } from '../../../scripts/jest/lists'
import { Thread } from './Thread'

const thread = (data: string[]) => (
  <Thread
    testID="thread"
    data={data}
    keyOf={(row) => row}
    renderItem={(row) => <View testID={row} style={{ height: row === 'long' ? 3000 : 60 }} />}
    bottom={<View style={{ height: 20 }} />}
  />
)

beforeEach(() => void jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test('a long message that fills the window stays in its place when newer ones come', () => {
  const pass = () => act(() => void jest.advanceTimersByTime(400))
  render(thread(['last', 'long', 'first']))
  pass()
  const list = screen.getByTestId('thread')
  fireEvent.scroll(list, { nativeEvent: { contentOffset: { x: 0, y: 1500 } } })
  pass()
  screen.rerender(thread(['new', 'newer', 'last', 'long', 'first']))
  pass()
  expect(scrollerOf(list).top).toBe(1500 + 2 * 60)
})
