/*
 * Draws two rain pictures, each on its own 1080 by 1080 Drawing: flowers among wet leaves, and a
 * folded paper boat on a flooded lane. Both stack a soft background, the subject and then slanting
 * rain, with a glow added near the end. Local builders return markup strings that are handed to
 * d.add from back to front. Scattered details read the drawing's random source in call order, so
 * inserting a draw early changes what later shapes receive.
 */
import { blend, circle, Drawing, ellipse, group, path, place, stroke, times } from '../drawing'

/** Kadam in flower: the first sign of the rains. */
export const kadam = (): Drawing => {
  const d = new Drawing(1080, 1080, 191)
  const { random } = d
  const shadow = d.filter(
    '<feDropShadow dx="8" dy="16" stdDeviation="12" flood-color="#0a1c20" flood-opacity=".5"/>',
  )
  // Streaks start as far out as -60 above and 20 beyond the sides, so the rain runs across the
  // frame edge instead of beginning inside it.
  d.add(
    d.fill(
      d.linear(
        [
          [0, '#4a7f8a'],
          [0.5, '#3f7a68'],
          [1, '#1f4a45'],
        ],
        60,
      ),
    ),
    group(
      times(70, () =>
        circle(
          random.between(0, 1080),
          random.between(0, 1080),
          random.between(20, 90),
          random.pick(['#5fa07a', '#2f6a5a', '#8fc09a', '#cfe0b0']),
          `opacity="${random.between(0.15, 0.5).toFixed(2)}"`,
        ),
      ),
      `filter="${d.blur(14)}"`,
    ),
    ...times(120, () => {
      const [x, y, long] = [
        random.between(-20, 1100),
        random.between(-60, 1080),
        random.between(30, 110),
      ]
      // The sideways shift is tied to the length, so streaks of different sizes stay parallel: one
      // 100 long drifts 12 to the left. The nearer layer at the end uses the same 0.12 and has to
      // match.
      return stroke(
        `M${x} ${y}l${-long * 0.12} ${long}`,
        '#e6f4ff',
        random.between(1, 2.6),
        `opacity="${random.between(0.12, 0.4).toFixed(2)}"`,
      )
    }),
  )
  // Draws a leaf lying along the x axis with its stalk at the origin, then moves and turns it. The
  // shadow sits on the outer, unturned group, so it falls down and to the right for every leaf; on
  // the turned group it would rotate with the leaf.
  const leaf = (x: number, y: number, long: number, turn: number, colour: string) => {
    const veins = times(8, (index) => {
      // Vein pairs leave the midrib from 0.14 to 0.84 of the length, a tenth apart. On a leaf 500
      // long the first starts at 70 and the last at 420.
      const at = long * (0.14 + index * 0.1)
      return `M${at} 0Q${at + long * 0.06} ${-long * 0.14} ${at + long * 0.12} ${-long * 0.24}M${at} 0Q${at + long * 0.06} ${long * 0.14} ${at + long * 0.12} ${long * 0.24}`
    }).join('')
    const shape = `M0 0C${long * 0.14} ${-long * 0.36} ${long * 0.7} ${-long * 0.36} ${long} 0C${long * 0.7} ${long * 0.36} ${long * 0.14} ${long * 0.36} 0 0Z`
    // Veins spread 0.24 of the length to either side, wider than the narrowing tip, so they are
    // cut to the leaf's outline. The clip uses the leaf's own coordinates and is applied inside
    // the placed group, which makes it turn with the leaf.
    const clip = d.clip(path(shape, '#000'))
    return group(
      place(
        [
          path(
            shape,
            d.linear([
              [0, blend(colour, '#eaffb0', 0.4)],
              [0.5, colour],
              [1, blend(colour, '#06241c', 0.4)],
            ]),
          ),
          group(stroke(veins, blend(colour, '#eaffc0', 0.45), 3), `clip-path="${clip}"`),
          stroke(`M0 0L${long * 0.97} 0`, blend(colour, '#f2ffd0', 0.6), 5),
          ...times(6, () => {
            // Drops keep to the middle of the blade, 0.2 to 0.8 along it. Positions scale with the
            // leaf while the radius does not, so drops look alike on large and small leaves.
            const [dx, dy, r] = [
              random.between(0.2, 0.8) * long,
              random.between(-0.18, 0.18) * long,
              random.between(5, 12),
            ]
            return (
              circle(
                dx,
                dy,
                r,
                d.radial([
                  [0, '#ffffff', 0.15],
                  [0.8, '#d0f0e0', 0.35],
                  [1, '#ffffff', 0.8],
                ]),
              ) + circle(dx - r * 0.3, dy - r * 0.35, r * 0.26, '#ffffff')
            )
          }),
        ],
        x,
        y,
        1,
        turn,
      ),
      `filter="${shadow}"`,
    )
  }
  // Builds a flower head from back to front: pale needles, a ring of tips, a shaded ball, then
  // short flecks. The ball reaches 0.82 r and hides the needle roots, leaving a fringe out to
  // about r.
  const bloom = (x: number, y: number, r: number) => {
    const needles = (count: number, reach: number, colour: string, width: number) =>
      stroke(
        times(count, (index) => {
          // The spacing of 130 needles is about 0.048 radians, so a jitter of up to 0.04 breaks
          // the regularity without opening large gaps. Lengths vary by 6 percent for the same
          // reason.
          const angle = (index / count) * Math.PI * 2 + random.between(-0.04, 0.04)
          const far = reach * random.between(0.94, 1.06)
          return `M${(x + Math.cos(angle) * r * 0.3).toFixed(1)} ${(y + Math.sin(angle) * r * 0.3).toFixed(1)}L${(x + Math.cos(angle) * far).toFixed(1)} ${(y + Math.sin(angle) * far).toFixed(1)}`
        }).join(''),
        colour,
        width,
      )
    const tips = times(90, (index) =>
      circle(
        x + Math.cos((index / 90) * 6.283) * r * 1.02,
        y + Math.sin((index / 90) * 6.283) * r * 1.02,
        3.6,
        '#fffdf0',
      ),
    )
    return group(
      [
        needles(130, r, '#fff6d8', 2.6),
        ...tips,
        circle(
          x,
          y,
          r * 0.82,
          d.radial(
            [
              [0, '#ffd24a'],
              [0.6, '#f7a51f'],
              [1, '#d9780f'],
            ],
            0.38,
            0.34,
            0.72,
          ),
        ),
        ...times(420, () => {
          // The square root spreads flecks evenly over the disc; a plain random radius would crowd
          // them at the centre. With the 0.8 limit and a length of 0.1 r, they end within 0.9 r.
          const [angle, out] = [random.between(0, 6.283), Math.sqrt(random.next()) * 0.8]
          const [px, py] = [x + Math.cos(angle) * out * r, y + Math.sin(angle) * out * r]
          // Positive towards the upper left, negative towards the lower right. A fleck half a
          // radius up and half a radius left gives 1, which the blend caps at 0.7 of the pale
          // colour; the opposite fleck gets 0.7 of the dark brown.
          const lit = (x - px + (y - py)) / r
          return `<path d="M${px.toFixed(1)} ${py.toFixed(1)}l${(Math.cos(angle) * r * 0.1).toFixed(1)} ${(Math.sin(angle) * r * 0.1).toFixed(1)}" stroke="${blend('#f7a51f', lit > 0 ? '#fff2a0' : '#a8500a', Math.min(0.7, Math.abs(lit) * 0.7 + 0.1))}" stroke-width="4" stroke-linecap="round"/>`
        }),
      ],
      `filter="${shadow}"`,
    )
  }
  // Leaves go under the stems and stems under the flowers, so the joins are hidden. The last rain
  // is longer and thicker than the background streaks, which makes it seem nearer.
  d.add(
    leaf(420, 640, 560, 146, '#2f7a4a'),
    leaf(640, 640, 520, 34, '#3f8f4f'),
    leaf(500, 470, 520, -138, '#2a6f48'),
    leaf(640, 420, 470, -34, '#4a9a52'),
    leaf(560, 700, 420, 88, '#2f7a4a'),
    stroke(
      'M540 1100C560 900 470 760 500 620M540 900C620 800 690 720 700 560M510 720C420 640 380 560 360 470',
      '#6a5a34',
      17,
    ),
    bloom(350, 420, 146),
    bloom(716, 500, 168),
    bloom(500, 720, 132),
    ...times(60, () => {
      const [x, y, long] = [
        random.between(-20, 1100),
        random.between(-60, 1080),
        random.between(50, 150),
      ]
      return stroke(
        `M${x} ${y}l${-long * 0.12} ${long}`,
        '#ffffff',
        random.between(1.4, 3),
        `opacity="${random.between(0.15, 0.42).toFixed(2)}"`,
      )
    }),
    d.glow(180, 100, 700, '#dff6e0', 0.4),
  )
  return d.finish(0.13, 0.44)
}

/** A paper boat that has a whole lane to itself. */
export const paperBoat = (): Drawing => {
  const d = new Drawing(1080, 1080, 201)
  const { random } = d
  // The second set of houses is the wet reflection of the first: same spacing, same colours in the
  // same order, but wavering and fainter. Both colour lists must stay in step and hold one entry
  // for each of the seven houses, since the cast would hide an undefined colour.
  d.add(
    d.fill(
      d.linear([
        [0, '#31466e'],
        [0.3, '#5f7a9a'],
        [0.55, '#b0a8a8'],
        [1, '#2f4468'],
      ]),
    ),
    group(
      [
        ...times(7, (index) =>
          path(
            `M${index * 170 - 40} 0L${index * 170 + 120} 0L${index * 170 + 110} ${300 + (index % 3) * 34}L${index * 170 - 30} ${310 + (index % 2) * 40}Z`,
            ['#c9775a', '#e0b060', '#5f8f8a', '#b05a6a', '#d9a07a', '#6a7fae', '#c98f5a'][
              index
            ] as string,
          ),
        ),
        ...times(14, (index) =>
          path(`M${index * 84} 120l36 0l0 74l-36 0Z`, index % 3 ? '#ffd98a' : '#3a3450'),
        ),
      ],
      `filter="${d.blur(13)}"`,
    ),
    group(
      [
        ...times(7, (index) =>
          path(
            `M${index * 170 - 40} 380L${index * 170 + 120} 380L${index * 170 + 104} 900L${index * 170 - 20} 860Z`,
            ['#c9775a', '#e0b060', '#5f8f8a', '#b05a6a', '#d9a07a', '#6a7fae', '#c98f5a'][
              index
            ] as string,
          ),
        ),
        ...times(14, (index) => path(`M${index * 84} 500l36 0l0 120l-36 0Z`, '#ffd98a')),
      ],
      `filter="${d.waver(70, 0.006, 0.03)}" opacity=".45"`,
    ),
  )
  // Returns flattened rings that grow and fade outwards, alternating light and dark. With r = 250
  // the horizontal radii are 100, 200, 300 and 400. Opacity falls by 0.15 a ring from 0.75, so a
  // sixth ring would be invisible.
  const ripple = (x: number, y: number, r: number, rings: number) =>
    times(rings, (index) =>
      ellipse(
        x,
        y,
        r * (0.4 + index * 0.4),
        r * (0.13 + index * 0.13),
        'none',
        `stroke="${index % 2 ? '#16243f' : '#eef6ff'}" stroke-width="${(3.4 - index * 0.5).toFixed(1)}" opacity="${(0.75 - index * 0.15).toFixed(2)}"`,
      ),
    ).join('')
  d.add(
    ...times(44, () => {
      // One depth value sets both position and size: 0 gives a 14 unit ripple at y = 410, and 1
      // gives a 72 unit ripple at y = 1050. Splashes lower in the picture therefore look closer.
      const depth = random.next()
      const [x, y] = [random.between(0, 1080), 410 + depth * 640]
      const crown = stroke(
        `M${x - 8} ${y}l-7 -12M${x} ${y}l0 -${12 + depth * 16}M${x + 8} ${y}l7 -12`,
        '#f2f8ff',
        2.4,
        'opacity=".7"',
      )
      return ripple(x, y, 14 + depth * 58, 3) + (random.chance(0.5) ? crown : '')
    }),
  )
  // Takes the shade as text and converts it: '0' leaves the paper cream and larger values move it
  // towards blue-grey, so each fold gets its own tone.
  const paper = (shade: string) => blend('#fffdf6', '#5a6a94', Number(shade))
  // Kept as one string because it is placed twice, once for the boat and once for its reflection.
  // The hull's bottom edge is at y = 46 in these coordinates.
  const ship = group([
    path('M-210 -60L210 -60L128 46L-128 46Z', paper('.2')),
    path('M0 -60L210 -60L128 46L0 46Z', paper('.34')),
    path('M0 -236L118 -60L-118 -60Z', paper('.05')),
    path('M0 -236L118 -60L0 -60Z', paper('.18')),
    path('M-210 -60L0 -60L-128 46Z', paper('0')),
    path('M210 -60L0 -60L128 46Z', paper('.26')),
    ...times(8, (index) =>
      stroke(
        `M${-170 + index * 9} ${-46 + index * 10}L${-34 - index * 11} ${-46 + index * 10}`,
        '#8a94b0',
        2.4,
        'opacity=".7"',
      ),
    ),
    ...times(9, (index) =>
      stroke(
        `M${-10 - index * 9} ${-190 + index * 14}L${8 + index * 2} ${-190 + index * 14}`,
        '#8a94b0',
        2.2,
        'opacity=".6"',
      ),
    ),
    stroke('M-112 -58L0 -228', '#e0483e', 3, 'opacity=".7"'),
  ])
  // The reflection maps y to 1506 - y, a mirror at 753. That is the hull's bottom before tilting:
  // 700 + 46 * 1.15 = 752.9. Changing the boat's y or scale means recomputing 1506 and the 752
  // used for the shadow and ripples, and both copies must keep identical placement.
  d.add(
    group(
      place(ship, 540, 700, 1.15, -5),
      `transform="translate(0 1506) scale(1 -1)" filter="${d.waver(40, 0.012, 0.05)}" opacity=".5"`,
    ),
    ellipse(540, 752, 250, 24, '#101c38', `opacity=".45" filter="${d.blur(8)}"`),
    ripple(540, 752, 250, 4),
    group(
      place(ship, 540, 700, 1.15, -5),
      `filter="${d.filter('<feDropShadow dx="0" dy="8" stdDeviation="10" flood-color="#0f1a34" flood-opacity=".45"/>')}"`,
    ),
    ...times(230, () => {
      // This rain leans by 0.14 of its length and passes in front of the boat, while the fallen
      // leaves are added afterwards and lie over it.
      const [x, y, long] = [
        random.between(-40, 1100),
        random.between(-80, 1000),
        random.between(30, 110),
      ]
      return stroke(
        `M${x} ${y}l${-long * 0.14} ${long}`,
        '#eaf2ff',
        random.between(0.9, 2.6),
        `opacity="${random.between(0.15, 0.5).toFixed(2)}"`,
      )
    }),
    ...times(9, () =>
      place(
        path(
          'M0 0C14 -16 44 -16 62 0C44 14 14 14 0 0Z',
          random.pick(['#e0a13e', '#c9552c', '#7f9a3f']),
        ) + stroke('M0 0L62 0', '#5a3a20', 2),
        random.between(30, 1000),
        random.between(820, 1050),
        random.between(0.7, 1.2),
        random.between(0, 360),
      ),
    ),
    d.glow(540, 560, 520, '#ffe0b0', 0.35),
    circle(0, 0, 0, 'none'),
  )
  return d.finish(0.13, 0.42)
}
