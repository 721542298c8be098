/*
 * Draws a sunset sky full of kites above three rooftops, and exports the kite shape, its colours
 * and the position tables beside the full picture. The sky, roofs and people are handed to add,
 * while the strings and kites go through act, between the two add calls. The first three rows of
 * the kite table are tied by index to the three string ends, so those two tables must change
 * together. The stage flag is passed on to the drawing and changes nothing else here.
 */
import { blend, circle, curve, Drawing, group, path, place, rect, stroke, times } from '../drawing'
import { skyline } from '../props'

/** A kite of two colours. `time` makes its tail wave. */
export const kite = (one: string, other: string, isQuartered: boolean, time: number): string => {
  // Seven points run from y 52, just inside the kite's lower tip, to y 184. The sway widens from 4
  // to 13.6 on the way down, so the loose end swings most. Time only shifts the phase, and the
  // wave repeats after about 1.26 units.
  const tail = curve(
    times(7, (index) => [Math.sin(index * 1.3 - time * 5) * (4 + index * 1.6), 52 + index * 22]),
  )
  // The second colour fills either two opposite quarters, upper right and lower left, or the whole
  // lower half. The spars cross at 0, 0, which is also where a string meets the kite.
  return group([
    path('M0 -60L44 0L0 54L-44 0Z', one),
    isQuartered
      ? path('M0 -60L44 0L0 0Z', other) + path('M0 54L-44 0L0 0Z', other)
      : path('M-44 0L44 0L0 54Z', other),
    circle(0, -10, 11, blend(one, '#ffffff', 0.65)),
    stroke('M0 -60L0 54M-44 0Q0 -34 44 0', '#5a3a2c', 2.4),
    path('M0 50L13 70L-13 70Z', other),
    stroke(tail, blend(other, '#ffffff', 0.3), 3.4),
  ])
}

const flyer = (colour: string): string =>
  group([
    stroke('M-4 -40L-12 -20L-10 0M4 -40L12 -22L18 0', '#231634', 9),
    path('M-12 -84C-15 -64 -13 -50 -11 -38L11 -38C13 -54 14 -68 11 -84Z', colour),
    stroke('M9 -80L28 -92L42 -108M-9 -80L-18 -66L-2 -60', '#3a2238', 6),
    circle(2, -96, 9.5, '#3a2238'),
    path('M-8 -98C-8 -110 12 -110 12 -98Z', '#1a1026'),
  ])

/**
 * Needs at least two different colours, because the second colour of a kite is picked from what
 * remains after the first is removed.
 */
export const kiteColours = [
  '#e0342f',
  '#ffc21f',
  '#1f8f86',
  '#2f5fc0',
  '#f2f2f2',
  '#e0488a',
  '#ff7f1f',
  '#5fae3f',
  '#6a3fa0',
]
/** Where the strings of the first three end. */
export const hands = [
  [230, 1070],
  [838, 1020],
  [560, 1148],
] as const
/** Place, size and tilt of every kite. */
export const flying: [number, number, number, number][] = [
  [300, 250, 1.5, -16],
  [760, 190, 1.75, 20],
  [540, 470, 1.15, 8],
  [930, 470, 0.9, -24],
  [130, 520, 0.85, 14],
  [430, 90, 0.72, 30],
  [640, 690, 0.6, -12],
  [860, 720, 0.5, 22],
  [240, 720, 0.46, -30],
  [980, 90, 0.6, -8],
  [90, 160, 0.55, 26],
  [500, 800, 0.34, 12],
  [740, 850, 0.3, -20],
  [930, 840, 0.28, 8],
]

/** Kites over the roofs of Old Dhaka on the day of Shakrain. */
export const kites = (isStage = false): Drawing => {
  const d = new Drawing(1080, 1350, 71, isStage)
  const { random } = d
  d.add(
    d.fill(
      d.linear([
        [0, '#2c5f9e'],
        [0.3, '#7fa3c4'],
        [0.52, '#ffd08a'],
        [0.68, '#ff9a62'],
        [0.8, '#d9627a'],
      ]),
    ),
    d.clouds([0, -100, 1080, 760], '#ffffff', {
      density: 0.5,
      stretch: 2.6,
      scale: 0.0032,
      seed: 4,
    }),
    d.clouds([0, 360, 1080, 560], '#ff8a6a', { density: 0.5, stretch: 4, scale: 0.003, seed: 15 }),
    d.glow(330, 880, 560, '#ffe08a', 0.95),
    circle(330, 886, 66, '#fff6cf'),
    group(skyline(random, 1080, 1060, [60, 210], '#b0607c'), 'opacity=".75"'),
    skyline(random, 1080, 1130, [40, 170], '#7a3f68', '#ffc66b'),
  )
  // The strings come before the kites so that each kite hides the upper end of its string.
  d.act(
    ...flying.slice(0, 3).map(([x, y], index) => {
      // The cast hides a lookup that finds nothing. Slicing more rows than there are hands would
      // make this destructuring throw.
      const [hx, hy] = hands[index] as readonly [number, number]
      // The control point is the midpoint moved 70 right and 120 down, which makes the string sag.
      // For the first kite it lies at 335, 780.
      return stroke(
        `M${x} ${y}Q${(x + hx) / 2 + 70} ${(y + hy) / 2 + 120} ${hx} ${hy}`,
        '#fff6e0',
        1.8,
        'opacity=".75"',
      )
    }),
    ...flying.map(([x, y, scale, turn]) => {
      const first = random.pick(kiteColours)
      const second = random.pick(kiteColours.filter((colour) => colour !== first))
      // Small kites look farther away by being fainter: scale 0.28 gives opacity 0.69, and from
      // scale 0.9 upwards the value is capped at 1. The random time gives each tail its own bend.
      return place(
        kite(first, second, random.chance(0.5), random.next() * 6),
        x,
        y,
        scale,
        turn,
        `opacity="${Math.min(1, 0.55 + scale * 0.5).toFixed(2)}"`,
      )
    }),
  )
  // Here y is the top of the wall. The railing stands above it, up to y - 68, and every third
  // window, starting with the second, is lit.
  const roof = (x: number, y: number, width: number, colour: string) =>
    group([
      rect(
        x,
        y,
        width,
        400,
        d.linear([
          [0, blend(colour, '#ffb070', 0.3)],
          [0.3, colour],
          [1, '#1c1230'],
        ]),
      ),
      rect(x - 8, y - 16, width + 16, 20, blend(colour, '#ffc890', 0.45)),
      ...times(width / 46, (index) =>
        rect(x + 14 + index * 46, y - 58, 9, 44, blend(colour, '#ffc890', 0.25)),
      ),
      rect(x - 4, y - 68, width + 8, 13, blend(colour, '#ffc890', 0.5)),
      ...times(width / 92, (index) =>
        rect(
          x + 26 + index * 92,
          y + 62,
          46,
          70,
          index % 3 === 1 ? '#ffc66b' : '#2a1a38',
          'rx="3"',
        ),
      ),
    ])
  // Each person is added before the roof they stand on, so that the railing covers their legs.
  // Their y is 6 to 8 above the roof's, such as 1180 against 1186. The middle roof overlaps both
  // neighbours by a little and therefore comes after them, and the tank and aerial go in last.
  d.add(
    place(flyer('#e0483e'), 190, 1180, 1.05),
    place(flyer('#f2b134'), 796, 1124, 1.0),
    place(flyer('#f4efe2'), 880, 1124, -0.72),
    place(flyer('#2f8f83'), 300, 1180, 0.8),
    roof(-20, 1186, 440, '#5f3560'),
    roof(690, 1130, 420, '#6d3a58'),
    place(flyer('#3f6fc0'), 520, 1262, 1.1),
    place(flyer('#e0488a'), 610, 1262, -0.8),
    roof(410, 1270, 300, '#4a2a55'),
    group([
      rect(60, 1050, 74, 76, '#2f2140', 'rx="6"'),
      stroke('M70 1126L66 1186M124 1126L128 1186', '#2f2140', 7),
      rect(56, 1042, 82, 12, '#4a3560'),
    ]),
    stroke('M990 1130L990 950M960 968L1020 968M966 988L1014 988M972 1008L1008 1008', '#2f2140', 5),
  )
  return d.finish(0.13, 0.34)
}
