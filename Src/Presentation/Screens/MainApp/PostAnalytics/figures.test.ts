import { translator } from '@/Presentation/Translations/translator'
import { percentOf, watchTimeText } from './figures'

const t = translator.getT()

it.each([
  [undefined, '0s'],
  [-5, '0s'],
  [59.9, '59s'],
  [61, '1m 1s'],
  [3600, '1h 0m 0s'],
  [3725, '1h 2m 5s'],
  [360_000, '100h 0m 0s'],
])('writes %s seconds as %s', (seconds, text) => expect(watchTimeText(seconds, 'en', t)).toBe(text))

it('a bar is empty without a total, and never more than full', () => {
  expect([percentOf(3, 0), percentOf(1, 3), percentOf(5, 4)]).toEqual([0, 33, 100])
})
