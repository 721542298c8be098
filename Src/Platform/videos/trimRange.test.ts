import { initialRange, moveEnd } from './trimRange'

const limits = { durationSec: 20, minSec: 1, maxSec: 5 }

it.each([
  ['from', 3, { fromSec: 3, toSec: 5 }],
  ['from', 4.5, { fromSec: 4.5, toSec: 5.5 }],
  ['from', 30, { fromSec: 19, toSec: 20 }],
  ['from', -2, { fromSec: 0, toSec: 5 }],
  ['to', 3, { fromSec: 0, toSec: 3 }],
  ['to', 12, { fromSec: 7, toSec: 12 }],
  ['to', 0, { fromSec: 0, toSec: 1 }],
] as const)('keeps the part within its limits: %s to %s', (end, sec, expected) => {
  expect(moveEnd(initialRange(limits), end, sec, limits)).toEqual(expected)
})

it('takes all of a video that is shorter than the shortest part', () => {
  const short = { durationSec: 0.6, minSec: 1, maxSec: 5 }
  const all = { fromSec: 0, toSec: 0.6 }
  expect(initialRange(short)).toEqual(all)
  expect(moveEnd(all, 'from', 0.4, short)).toEqual(all)
})
