import { PullGesture } from './pull'

type Move = [x: number, y: number, atTop: boolean]

test.each<[string, Move[], boolean]>([
  ['more than 60 points from the top', [[100, 161, true]], true],
  ['60 points', [[100, 160, true]], false],
  [
    'pushed back before letting go',
    [
      [100, 200, true],
      [100, 140, true],
    ],
    false,
  ],
  ['in the middle of the list', [[100, 300, false]], false],
  [
    'counted from where the list reached its top',
    [
      [100, 300, false],
      [100, 310, true],
      [100, 365, true],
    ],
    false,
  ],
  [
    'far beyond the top',
    [
      [100, 300, false],
      [100, 310, true],
      [100, 380, true],
    ],
    true,
  ],
  [
    'a sideways swipe that wanders down',
    [
      [130, 105, true],
      [150, 240, true],
    ],
    false,
  ],
])('refreshes: %s', (_, moves, refreshes) => {
  const pull = new PullGesture()
  pull.begin(100, 100)
  for (const move of moves) pull.move(...move)
  expect(pull.end()).toBe(refreshes)
})
