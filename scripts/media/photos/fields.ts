/*
 * Paints two landscapes, a mustard field in fog and a creek between mangroves, as SVG layers laid
 * from back to front. Each function measures much of its scene from one height, the horizon or the
 * shore, but parts placed with plain numbers do not follow when that constant changes. The hut,
 * the deer and the mangrove banks are built once and reused as finished markup. Both functions
 * draw from the random source of their own Drawing in the order the code runs, and both end with
 * finish.
 */
import {
  blend,
  circle,
  Drawing,
  ellipse,
  group,
  path,
  place,
  rect,
  ridge,
  stroke,
  times,
} from '../drawing'
import { bananaPlant, birds, boat, palm, tree, walker } from '../props'

/**
 * The floor lies at y 0 and the roof rises to -112, so the hut is placed by its base and can be
 * shrunk without floating.
 */
const hut = group([
  path('M-70 0L70 0L70 -52L-70 -52Z', '#c98a5a'),
  path('M-70 -14L70 -14L70 0L-70 0Z', '#a8663f'),
  path('M-96 -46C-60 -92 -40 -108 -30 -112L34 -112C46 -106 66 -90 96 -46Z', '#e0b86a'),
  stroke(
    'M-80 -54L-26 -108M-54 -52L-10 -110M-26 -50L6 -110M4 -50L20 -110M34 -50L34 -108M62 -50L48 -102',
    '#b98a42',
    2.6,
  ),
  rect(-16, -44, 30, 44, '#5a3324'),
  rect(34, -40, 22, 18, '#5a3324'),
])

/** Mustard in flower on a foggy winter morning. */
export const mustardField = (): Drawing => {
  const d = new Drawing(1440, 960, 141)
  const { random } = d
  const horizon = 400
  d.add(
    d.fill(
      d.linear([
        [0, '#8fbfe0'],
        [0.26, '#dbe9dc'],
        [0.42, '#fff3cc'],
      ]),
    ),
    d.clouds([0, -60, 1440, 420], '#ffffff', { density: 0.5, stretch: 3, scale: 0.003, seed: 51 }),
    d.glow(400, 300, 460, '#fff6c0', 0.95),
    circle(400, 296, 38, '#fffdf0'),
    birds(random, 900, 160, 160, 10, '#7a9098'),
    group(
      [
        path(ridge(random, 1440, horizon - 20, 12, horizon + 10, 18), '#a9c0a8'),
        ...times(26, () =>
          place(
            tree(random, '#7a7a64', '#7fa07a'),
            random.between(0, 1440),
            horizon + 6,
            random.between(0.3, 0.55),
          ),
        ),
      ],
      `filter="${d.waver(8, 0.06)}" opacity=".8"`,
    ),
    ...times(6, () =>
      place(
        palm(random, '#8a8a70', '#7f9f76'),
        random.between(40, 1400),
        horizon + 6,
        random.between(0.4, 0.62),
        0,
        'opacity=".75"',
      ),
    ),
    d.clouds([0, horizon - 90, 1440, 170], '#fffdf0', {
      density: 0.75,
      stretch: 6,
      scale: 0.002,
      seed: 61,
      soft: 3,
    }),
    place(hut, 1080, horizon + 30, 0.95),
    place(hut, 1230, horizon + 34, 0.72),
    place(bananaPlant(random, '#5a9a4a'), 1172, horizon + 36, 0.6),
    place(bananaPlant(random, '#5a9a4a'), 990, horizon + 34, 0.5),
    place(tree(random, '#5f4a34', '#4f8a45'), 1310, horizon + 40, 1.05),
    rect(
      0,
      horizon + 14,
      1440,
      560,
      d.linear([
        [0, '#f7e28a'],
        [0.2, '#f2cc2c'],
        [0.7, '#d9a514'],
        [1, '#8f8a1f'],
      ]),
    ),
  )
  // Dividing by 33 makes depth run from 0 to exactly 1 over the 34 rows. The power of 1.7 bunches
  // the rows at the horizon: the first two are about 1.5 units apart, the last two about 29.
  // Flowers grow from 1.4 to 11.4 in size while their number per row drops from 150 to 66.
  const rows = times(34, (row) => {
    const depth = row / 33
    const y = horizon + 20 + depth ** 1.7 * 560
    const size = 1.4 + depth * 10
    return times(150 - depth * 84, () => {
      const x = random.between(-10, 1450)
      // The gap in the flowers follows the footpath shape drawn further down, so the two must
      // change together. At depth 0 it spans 544 to 576, and at depth 1 it has drifted left and
      // widened to 340 to 520.
      const isPath = Math.abs(x - 560 + depth * 130) < 16 + depth * 74
      if (isPath) return ''
      const jump = random.between(-size * 1.5, size * 1.5)
      // Stems start at row 14, where depth first passes 0.4; in the rows behind it the flowers are
      // too small and dense for stems to matter. The stem precedes the flower so that the blossom
      // covers its upper end.
      const stem =
        depth > 0.4
          ? stroke(
              `M${x.toFixed(0)} ${(y + jump).toFixed(0)}l${random.between(-4, 4).toFixed(0)} ${(size * 3).toFixed(0)}`,
              random.pick(['#6f9a2f', '#8fae3a', '#5a8428']),
              size * 0.32,
            )
          : ''
      return (
        stem +
        circle(
          x,
          y + jump,
          size * random.between(0.5, 1),
          random.pick(['#ffe23a', '#ffd21f', '#fff07a', '#f2bc10']),
        )
      )
    }).join('')
  })
  // The rows are split around the walkers to stand them in the field. Row 19 lies at about y 639
  // and row 20 at about 659, so the woman at 640 is in front of the first 20 rows and the later
  // ones can overlap her. Another height for her needs another split.
  d.add(
    path(
      `M548 ${horizon + 16}L572 ${horizon + 16}L520 960L330 960Z`,
      d.linear([
        [0, '#e6c888'],
        [1, '#a87f4a'],
      ]),
    ),
    ...rows.slice(0, 20),
    place(
      walker({ skin: '#8d5a3b', top: '#d9353f', bottom: '#1f7a6d', hair: '#1d1716' }, 'saree'),
      524,
      640,
      1.35,
    ),
    place(
      walker({ skin: '#8d5a3b', top: '#f4efe2', bottom: '#3d5a98', hair: '#1d1716' }),
      486,
      668,
      0.9,
    ),
    ...rows.slice(20),
  )
  return d.finish(0.13, 0.28)
}

/** A creek in the Sundarbans. Somebody may be watching. */
export const sundarbans = (): Drawing => {
  const d = new Drawing(1600, 900, 151)
  const { random } = d
  const shore = 440
  const greens = ['#2f6f4a', '#3f8a52', '#245a40', '#5aa05a']
  d.add(
    d.fill(
      d.linear([
        [0, '#7fb8c9'],
        [0.3, '#d6e6c4'],
        [0.5, '#ffe9b0'],
      ]),
    ),
    d.clouds([0, -50, 1600, 400], '#ffffff', { density: 0.5, stretch: 3, scale: 0.0026, seed: 71 }),
    d.glow(800, 330, 520, '#fff3b8', 0.95),
    birds(random, 820, 150, 170, 8, '#5f8078'),
  )
  // A larger size means bigger but fewer trees, since the count is the width divided by 46 times
  // the size: about 21 for the far bank and 11 for the left one. A higher haze mixes each colour
  // further into pale yellow, which sets the bank back.
  const bank = (from: number, to: number, size: number, haze: number) => {
    const leaf = (colour: string) => blend(colour, '#e6e6b8', haze)
    return group(
      [
        ...times((to - from) / (46 * size), () => {
          const x = random.between(from, to)
          // Nine arching roots leave one point on the trunk and fan out evenly. With size 1 they
          // land from 60 units left to 60 right of x, and index 4 drops straight down.
          const roots = times(
            9,
            (index) =>
              `M${x} ${shore - 52 * size}Q${x + (index - 4) * 7 * size} ${shore - 34 * size} ${x + (index - 4) * 15 * size} ${shore + 10}`,
          ).join('')
          return (
            stroke(roots, leaf('#5a4030'), 3.4 * size) +
            place(
              tree(random, leaf('#4a3428'), leaf(random.pick(greens))),
              x,
              shore - 20 * size,
              size * random.between(1, 1.5),
            )
          )
        }),
        ...times((to - from) / 9, () =>
          stroke(
            `M${random.between(from, to)} ${shore + 12}l${random.between(-3, 3)} ${-random.between(10, 34) * size}`,
            leaf('#6a5038'),
            3 * size,
          ),
        ),
      ],
      `filter="${d.waver(10, 0.05)}"`,
    )
  }
  // The distant bank comes first so that the two near ones overlap its ends. The result is kept
  // because it is drawn twice; calling bank again for the reflection would draw new random trees
  // that do not match.
  const banks = [
    bank(560, 1040, 0.5, 0.5),
    bank(-20, 560, 1.15, 0.12),
    bank(1040, 1620, 1.25, 0.08),
  ]
  // The water starts at 446 and hides the feet of the banks, which are then drawn again upside
  // down. There y becomes 894 - y, so the shore at 440 lands at 454 and the mirror line is 447,
  // right at the water's edge.
  d.add(
    banks,
    rect(
      0,
      shore + 6,
      1600,
      470,
      d.linear([
        [0, '#f0e2b0'],
        [0.16, '#a9c09a'],
        [0.5, '#5a8f80'],
        [1, '#234f52'],
      ]),
    ),
    group(
      banks,
      `transform="translate(0 ${shore * 2 + 14}) scale(1 -1)" filter="${d.waver(30, 0.01, 0.08)}" opacity=".55"`,
    ),
    group(
      times(150, () => {
        // The power of 1.4 pulls values towards 0, so more glints gather near the shore. They
        // spread as they come closer: a depth of 0.5 allows 270 units either side of 800, at y
        // 672.
        const depth = random.next() ** 1.4
        return ellipse(
          800 + random.between(-1, 1) * (60 + depth * 420),
          shore + 12 + depth * 440,
          10 + depth * 50,
          1 + depth * 3,
          '#fff6cc',
          `opacity="${random.between(0.2, 0.75).toFixed(2)}"`,
        )
      }),
      'style="mix-blend-mode:screen"',
    ),
    path(
      'M1600 900L1600 560C1500 548 1400 580 1310 610C1200 646 1130 640 1060 690C1010 730 1080 800 1120 900Z',
      d.linear([
        [0, '#b89a6a'],
        [1, '#6a4f38'],
      ]),
    ),
    ...times(60, () =>
      stroke(
        `M${random.between(1120, 1600)} ${random.between(650, 900)}l${random.between(-5, 5)} ${-random.between(14, 44)}`,
        '#4f3a2c',
        6,
      ),
    ),
  )
  const tiger = group([
    stroke('M-108 -66C-150 -70 -176 -100 -168 -130', '#e88a2c', 13),
    stroke('M-166 -120l-8 -3M-158 -92l-9 4', '#2a1a14', 7),
    stroke('M-84 -50L-92 -24L-86 0M-60 -50L-56 -24L-60 0', '#c46a1c', 20),
    stroke('M44 -50L40 -22L46 0M72 -50L82 -24L78 0', '#c46a1c', 20),
    path(
      'M-112 -70C-100 -104 -40 -108 10 -104C50 -104 84 -96 96 -72C96 -46 70 -34 30 -34C-30 -32 -100 -32 -112 -70Z',
      '#f09a36',
    ),
    path('M-90 -44C-40 -30 50 -32 84 -52C70 -30 -60 -26 -90 -44Z', '#fff0d4'),
    stroke(
      'M-82 -96l8 30M-58 -102l8 34M-32 -105l6 32M-6 -105l6 34M20 -104l6 32M46 -102l4 28',
      '#2a1a14',
      8,
    ),
    circle(108, -98, 31, '#f09a36'),
    circle(88, -124, 10, '#f09a36'),
    circle(124, -126, 10, '#f09a36'),
    circle(88, -123, 5, '#2a1a14'),
    circle(124, -125, 5, '#2a1a14'),
    ellipse(116, -86, 18, 13, '#fff0d4'),
    circle(101, -102, 4, '#17100c'),
    circle(122, -103, 4, '#17100c'),
    path('M110 -93l12 0l-6 7Z', '#d9606a'),
    stroke('M98 -122l3 10M108 -126l0 11M118 -124l-2 10M80 -104l10 3M82 -92l9 0', '#2a1a14', 4),
  ])
  const deer = group([
    stroke('M-30 -50L-34 0M-18 -50L-16 0M22 -50L20 0M34 -50L38 0', '#a8683a', 6),
    path('M-42 -62C-34 -82 30 -80 44 -66C46 -46 -38 -42 -42 -62Z', '#c98548'),
    stroke('M36 -68L54 -104', '#c98548', 13),
    ellipse(62, -108, 15, 9, '#c98548'),
    stroke('M54 -114C48 -136 60 -144 56 -158M58 -116C66 -134 78 -134 78 -150', '#7a5a3a', 3.6),
    ...times(9, (index) => circle(-30 + index * 8, -68 + (index % 3) * 6, 2.2, '#fff0d4')),
  ])
  // Negative scales turn the tiger and one deer to face the other way. The mirrored boat comes
  // before the upright one, and its 1292 depends on the boat's height: 1292 - 640 puts the
  // reflected base at 652, so moving the boat means changing both. The mist is last and veils the
  // deer and the foot of the banks.
  d.add(
    ellipse(1330, 690, 150, 10, '#3a2a20', 'opacity=".4"'),
    place(tiger, 1330, 690, -1.05),
    place(deer, 300, shore + 14, 0.62),
    place(deer, 380, shore + 12, -0.5),
    place(deer, 226, shore + 12, 0.44),
    group(
      place(boat({ wood: '#5a3a30', roof: '#b0803f' }), 640, 640, 0.9),
      `transform="translate(0 1292) scale(1 -1)" opacity=".35" filter="${d.waver(18, 0.01, 0.08)}"`,
    ),
    place(
      boat({
        wood: '#5a3a30',
        roof: '#b0803f',
        rower: { skin: '#6a4028', top: '#d9473f', bottom: '#2f5a7a', hair: '#1d1716' },
      }),
      640,
      640,
      0.9,
    ),
    d.clouds([0, shore - 40, 1600, 130], '#fffbe8', {
      density: 0.6,
      stretch: 6,
      scale: 0.002,
      seed: 81,
      soft: 3,
    }),
  )
  return d.finish(0.13, 0.34)
}
