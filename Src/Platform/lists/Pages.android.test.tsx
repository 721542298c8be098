import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { ScrollView, Text } from 'react-native'
import { scrollerOf } from '../../../scripts/jest/lists'
import { Pages } from './Pages'

test('reports the page that stays in view, and when dragging starts and ends', async () => {
  const events: string[] = []
  render(
    <Pages
      testID="pages"
      data={['rain', 'tea', 'kites']}
      keyOf={(row) => row}
      renderPage={(row) => <Text>{row}</Text>}
      onPage={(key, index) => events.push(`${key} ${index}`)}
      onDragStart={() => events.push('drag')}
      onDragEnd={() => events.push('still')}
    />,
  )
  fireEvent(screen.getByTestId('pages'), 'layout', {
    nativeEvent: { layout: { x: 0, y: 0, width: 360, height: 700 } },
  })
  await screen.findByText('rain')
  await waitFor(() => expect(events).toEqual(['rain 0']))
  const scrollEvent = (y: number) => ({
    nativeEvent: {
      contentOffset: { x: 0, y },
      contentSize: { width: 360, height: 2100 },
      layoutMeasurement: { width: 360, height: 700 },
    },
  })
  const first = screen.getByText('rain')
  fireEvent(first, 'scrollBeginDrag', scrollEvent(0))
  fireEvent(first, 'scrollEndDrag', scrollEvent(320))
  fireEvent(first, 'scroll', scrollEvent(700))
  fireEvent(first, 'momentumScrollEnd', scrollEvent(700))
  await waitFor(() => expect(events).toEqual(['rain 0', 'drag', 'still', 'tea 1']))
})

test.each([
  ['in front', true],
  ['covered by another screen', false],
])('the page in view stays when pages before it are removed or added, %s', (_, isInFront) => {
  jest.useFakeTimers()
  const near: string[] = []
  const pages = (data: string) => (
    <Pages
      testID="pages"
      data={data.split('')}
      keyOf={(row) => row}
      renderPage={(row) => <Text>{row}</Text>}
      onHalfVisible={(key) => near.push(key)}
    />
  )
  const advance = () => act(() => void jest.advanceTimersByTime(400))
  render(pages('abcdefgh'))
  const height = 760
  fireEvent(screen.getByTestId('pages'), 'layout', {
    nativeEvent: { layout: { x: 0, y: 0, width: 360, height } },
  })
  advance()
  const list = screen.UNSAFE_getByType(ScrollView)
  const scroller = scrollerOf(list)
  list.instance.scrollTo({ y: 3 * height })
  advance()
  scroller.isInWindow = isInFront
  for (const [data, index] of [
    ['cdefgh', 1],
    ['xyzcdefghij', 4],
  ] as const) {
    screen.rerender(pages(data))
    advance()
    expect(scroller.top).toBe(index * height)
  }
  expect(near).toEqual(['a', 'd'])
  jest.useRealTimers()
})
