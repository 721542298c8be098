import { NavigationContainer } from '@react-navigation/native'
import { act, fireEvent, render, screen } from '@testing-library/react'
import { type Contest, normalizeContest } from '@/Services/Contests/contest'
import { FeaturedContest } from './FeaturedContest'

// Mocked, as its imports take long to load.
jest.mock('./JoinButton', () => ({ JoinButton: () => null }))

const contests = ['Rain in Dhaka', 'Tea break'].map(
  (title, id) => normalizeContest({ id: `co-${id}`, title, status: 'APPROVED' }) as Contest,
)

const card = () => screen.getByRole('link')
const shownTitle = () => card().getAttribute('aria-label')?.split(', ')[0]
const takesPresses = () => {
  const wrapper = card().parentElement as HTMLElement
  return getComputedStyle(wrapper).pointerEvents !== 'none'
}
const touch = () => ({ changedTouches: [{ identifier: 0, target: card() }] })
const wait = (ms: number) => act(async () => jest.advanceTimersByTime(ms))

test('the featured contest stays while it is touched, and a new one ignores presses at first', async () => {
  jest.useFakeTimers()
  render(
    <NavigationContainer>
      <FeaturedContest contests={contests} />
    </NavigationContainer>,
  )
  await wait(4000)
  expect([shownTitle(), takesPresses()]).toEqual(['Rain in Dhaka', true])
  fireEvent.touchStart(card(), touch())
  await wait(10_000)
  fireEvent.touchEnd(card(), touch())
  await wait(4000)
  expect(shownTitle()).toBe('Rain in Dhaka')

  await wait(500)
  expect([shownTitle(), takesPresses()]).toEqual(['Tea break', false])
  await wait(500)
  expect(takesPresses()).toBe(true)
})
