/*
 * Draws a lit cable bridge and a city at night together with their mirror image in the water. The
 * city and bridge are kept as lists of markup and used twice, once upright and once flipped about
 * the shore line, so that both copies share the same random windows and cars. Light streaks,
 * ripples and a dark foreground with two seated people are then laid over the water. The shore,
 * deck and tower values tie these parts together, and the lamp spacing of 58 is repeated wherever
 * lamp light appears.
 */
import { circle, Drawing, ellipse, group, path, rect, stroke, times } from '../drawing'
import { skyline } from '../props'

/** The bridge over Hatirjheel at night. */
export const nightLake = (): Drawing => {
  const d = new Drawing(1080, 1920, 91)
  const { random } = d
  const shore = 1130
  // Raising the draw to the power 1.5 crowds the stars towards the top: a draw of 0.25 gives y 100
  // instead of 200. The moon's spots follow its disc, or the disc would hide them.
  d.add(
    d.fill(
      d.linear([
        [0, '#070b24'],
        [0.3, '#1a2356'],
        [0.5, '#46407f'],
        [0.6, '#a8577c'],
      ]),
    ),
    ...times(170, () =>
      circle(
        random.between(0, 1080),
        random.next() ** 1.5 * 800,
        random.between(0.7, 2.4),
        '#ffffff',
        `opacity="${random.between(0.3, 0.95).toFixed(2)}"`,
      ),
    ),
    d.clouds([0, 320, 1080, 700], '#6f4f8f', { density: 0.5, stretch: 3.4, scale: 0.003, seed: 9 }),
    d.glow(800, 300, 320, '#dfe6ff', 0.55),
    circle(800, 300, 66, '#fdf8e4'),
    circle(778, 286, 13, '#e6dfc6'),
    circle(816, 318, 18, '#e9e2ca'),
    circle(826, 276, 8, '#e6dfc6'),
  )
  const city = [
    group(skyline(random, 1080, shore, [130, 430], '#39346f', '#ffcf85'), 'opacity=".8"'),
    skyline(random, 1080, shore, [60, 270], '#1d1f4c', '#ffd58f'),
  ]
  const [deck, tower] = [1046, 540]
  const cable = (side: number) =>
    times(13, (index) => {
      // Side is -1 or 1 and mirrors the cables about the tower. The thirteen feet lie 60 to 564
      // away from it, so the outermost ones end beyond the canvas on both sides.
      const x = tower + side * (60 + index * 42)
      return `M${tower} ${deck - 520 + index * 17}L${x} ${deck}`
    }).join('')
  // Of the 25 pier slots only indexes 2, 8, 14 and 20 get a colour; the others have no fill and
  // stay invisible. The lamps stand at index * 58 + 6, a formula that the glows and the streaks on
  // the water repeat.
  const bridge = [
    stroke(cable(-1) + cable(1), '#ffdca0', 3.4, 'opacity=".9"'),
    path(
      `M${tower - 46} ${shore + 30}L${tower - 13} ${deck - 560}L${tower + 13} ${deck - 560}L${tower + 46} ${shore + 30}L${tower + 22} ${shore + 30}L${tower} ${deck - 380}L${tower - 22} ${shore + 30}Z`,
      d.linear([
        [0, '#fff0c8'],
        [1, '#d97a5a'],
      ]),
    ),
    rect(-20, deck, 1120, 30, '#2c2a60'),
    rect(-20, deck - 4, 1120, 7, '#ffc46b'),
    ...times(25, (index) =>
      rect(index * 46 - 10, deck + 30, 15, shore - deck - 20, index % 6 === 2 ? '#24224f' : 'none'),
    ),
    ...times(
      20,
      (index) =>
        stroke(`M${index * 58 + 6} ${deck}l0 -50`, '#b9b4dd', 3) +
        circle(index * 58 + 6, deck - 54, 6, '#fff6d4'),
    ),
    ...times(12, (index) =>
      rect(
        index * 97 + random.between(0, 30),
        deck - 20,
        random.between(34, 54),
        18,
        random.pick(['#e0483e', '#f2f2f2', '#3f7fc0', '#2f9a7a', '#f2b134']),
        'rx="6"',
      ),
    ),
  ]
  d.add(
    city,
    bridge,
    ...times(20, (index) => d.glow(index * 58 + 6, deck - 54, 52, '#ffdf9a', 0.75)),
  )
  // The flip maps y to 2260 - y, so the shore at 1130 stays put and the deck at 1046 lands at
  // 1214. The clip sits on an outer group because on the flipped one it would be turned over as
  // well. It keeps the wavering reflection from spilling above the shore.
  d.add(
    rect(
      0,
      shore,
      1080,
      1920 - shore,
      d.linear([
        [0, '#8a4a78'],
        [0.14, '#3c3573'],
        [0.6, '#171a48'],
        [1, '#080b26'],
      ]),
    ),
    group(
      group(
        [...city, ...bridge],
        `transform="translate(0 ${shore * 2}) scale(1 -1)" filter="${d.waver(44, 0.006, 0.05)}" opacity=".62"`,
      ),
      `clip-path="${d.clip(rect(0, shore, 1080, 800, '#000'))}"`,
    ),
    group(
      times(170, () => {
        // The power of 1.3 gathers the streaks near the shore: a draw of 0.5 becomes about 0.41.
        const depth = random.next() ** 1.3
        // Picks one of the 20 lamp positions, so the streaks line up in columns below the lamps.
        const column = random.whole(0, 19) * 58 + 6
        // Streaks grow wider and stray farther from their column as they come nearer. At depth 0
        // the sideways shift is at most 10, at depth 1 it is at most 40.
        return ellipse(
          column + random.between(-10, 10) * (1 + depth * 3),
          shore + 12 + depth * 640,
          6 + depth * 26,
          1.2 + depth * 3,
          random.pick(['#ffd98a', '#ffb070', '#ff8f7a', '#bfc8ff']),
          `opacity="${random.between(0.25, 0.85).toFixed(2)}"`,
        )
      }),
      'style="mix-blend-mode:screen"',
    ),
    ...times(120, () => {
      const depth = random.next()
      const [x, y] = [random.between(-60, 1080), shore + 14 + depth * 760]
      // Nearer ripples are longer, thicker and dark. At depth 0.5 the curve spans 100, its control
      // point is 6 above the ends, and the stroke is 2.5 wide.
      return stroke(
        `M${x} ${y}q${20 + depth * 60} ${-3 - depth * 6} ${40 + depth * 120} 0`,
        depth > 0.4 ? '#0a0d2c' : '#ffb59a',
        1 + depth * 3,
        'opacity=".28"',
      )
    }),
  )
  // Here y is the level of the bench's feet. The index is 0 for the left person and 1 for the
  // right, and it also moves the heads inwards, to -26 and 30, so that the two lean together.
  const bench = (x: number, y: number) =>
    group([
      rect(x - 110, y - 62, 220, 13, '#0b0d22'),
      rect(x - 110, y - 96, 220, 13, '#0b0d22'),
      stroke(
        `M${x - 90} ${y - 96}L${x - 90} ${y}M${x + 90} ${y - 96}L${x + 90} ${y}`,
        '#0b0d22',
        9,
      ),
      ...[-34, 36].map(
        (shift, index) =>
          path(
            `M${x + shift - 28} ${y - 50}C${x + shift - 34} ${y - 128} ${x + shift - 18} ${y - 146} ${x + shift} ${y - 146}C${x + shift + 18} ${y - 146} ${x + shift + 34} ${y - 128} ${x + shift + 28} ${y - 50}Z`,
            index ? '#12163a' : '#191c46',
          ) + circle(x + shift + (index ? -6 : 8), y - 168, 21, index ? '#0d1030' : '#14173c'),
      ),
    ])
  // The foreground comes after the water, with the railing before the bench so that the people sit
  // in front of it.
  d.add(
    rect(0, 1786, 1080, 134, '#05071a'),
    ...times(24, (index) => rect(index * 46 + 8, 1722, 8, 74, '#070a20')),
    rect(0, 1714, 1080, 11, '#0d1130'),
    bench(330, 1812),
    stroke('M860 1800L860 1330C860 1290 930 1290 930 1320', '#05071a', 13),
    path('M900 1318L960 1318L948 1344L912 1344Z', '#05071a'),
    ellipse(930, 1346, 17, 7, '#fff3c9'),
    d.glow(930, 1352, 300, '#ffd98a', 0.6),
  )
  return d.finish(0.12, 0.3)
}
