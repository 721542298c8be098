/*
 * Draws a round painted pattern with four vines on dark asphalt, then loose flower heads and a
 * warm glow. Small motifs are built as SVG strings around their own origin, and ring copies them
 * around a centre. Order is depth here: what is added later covers what came before, both among
 * the discs of the flower and in the final d.add.
 */
import { blend, circle, Drawing, group, path, stroke, times } from '../drawing'

/** One motif all the way around a circle. */
const ring = (count: number, radius: number, motif: string, turn = 0): string =>
  times(
    count,
    (index) =>
      `<g transform="rotate(${((index / count) * 360 + turn).toFixed(2)}) translate(0 ${-radius})">${motif}</g>`,
  ).join('')

/**
 * The base sits at the origin and the tip points up, so inside ring, which moves a motif up before
 * turning it, petals point outwards.
 */
const petal = (long: number, wide: number, colour: string, edge = 'none'): string =>
  path(
    `M0 ${-long}C${wide} ${-long * 0.55} ${wide} ${-long * 0.12} 0 0C${-wide} ${-long * 0.12} ${-wide} ${-long * 0.55} 0 ${-long}Z`,
    colour,
    `stroke="${edge}" stroke-width="4"`,
  )

/** Alpona painted on the street on the night before Pohela Boishakh. */
export const alpona = (): Drawing => {
  const d = new Drawing(1080, 1080, 3)
  const { random } = d
  const [red, white, gold, green, blue] = ['#d42b2f', '#fff7ea', '#f7b52c', '#2c8f5c', '#2a6fa8']
  // The matrix fixes the colour to a light grey and makes opacity from the noise: 1.5 times red
  // less 0.72. Noise below 0.48 is therefore clear and leaves gaps between the grains. It is used
  // both under and over the paint, so the grain shows through the pattern.
  const asphalt = d.filter(
    '<feTurbulence type="fractalNoise" baseFrequency=".45" numOctaves="3" seed="6"/><feColorMatrix values="0 0 0 0 .8  0 0 0 0 .78  0 0 0 0 .8  1.5 0 0 0 -.72"/>',
    0,
  )
  const paisley = (size: number, colour: string) =>
    path(
      `M0 0C${size * 0.7} ${-size * 0.1} ${size * 0.72} ${-size * 0.9} ${size * 0.06} ${-size}C${size * 0.34} ${-size * 0.72} ${-size * 0.1} ${-size * 0.66} ${-size * 0.24} ${-size * 0.36}C${-size * 0.34} ${-size * 0.14} ${-size * 0.2} 0 0 0Z`,
      colour,
    ) + circle(size * 0.18, -size * 0.32, size * 0.11, white)
  // Listed from the outside in, as each disc hides the middle of the one before. A white disc of
  // 505 under a red one of 492 leaves a white rim 13 wide. The last argument of some rings is half
  // a step: 24 motifs stand 15 degrees apart, so 7.5 puts the paisleys between the petals.
  const flower = [
    circle(0, 0, 505, white),
    circle(0, 0, 492, red),
    ring(48, 474, circle(0, 0, 10, white)),
    circle(0, 0, 452, white),
    circle(0, 0, 444, '#3a3340'),
    ring(24, 362, petal(76, 40, gold, white)),
    ring(24, 362, petal(46, 22, red), 0),
    ring(24, 388, paisley(34, white), 7.5),
    circle(0, 0, 356, white),
    circle(0, 0, 348, green),
    ring(36, 330, circle(0, 0, 7, white)),
    ring(12, 232, petal(92, 46, white)),
    ring(12, 236, petal(74, 33, red)),
    ring(12, 244, petal(44, 17, gold)),
    ring(12, 262, paisley(44, gold), 15),
    circle(0, 0, 236, white),
    circle(0, 0, 226, blue),
    ring(16, 128, petal(88, 40, white)),
    ring(16, 130, petal(72, 28, gold)),
    ring(16, 196, circle(0, 0, 8, white), 11.25),
    circle(0, 0, 136, white),
    circle(0, 0, 126, red),
    ring(8, 24, petal(92, 40, white)),
    ring(8, 30, petal(66, 24, gold)),
    ring(8, 96, circle(0, 0, 9, white), 22.5),
    circle(0, 0, 34, white),
    circle(0, 0, 24, red),
  ]
  // The three leaves are turned by the same number that places them along the stem, and the middle
  // one is red and sits lower.
  const vine = (x: number, y: number, turn: number) =>
    `<g transform="translate(${x} ${y}) rotate(${turn})">${stroke('M0 0C80 -70 150 20 230 -40', white, 11)}${[60, 120, 180].map((at) => `<g transform="translate(${at} ${at === 120 ? -14 : -28}) rotate(${at})">${petal(52, 24, at === 120 ? red : gold, white)}</g>`).join('')}</g>`
  d.add(
    d.fill('#45424c'),
    d.fill('#000', `filter="${asphalt}" opacity=".35"`),
    group(
      [
        `<g transform="translate(560 560) rotate(4)">${flower.join('')}</g>`,
        vine(30, 150, -20),
        vine(1040, 60, 120),
        vine(30, 1010, -60),
        vine(900, 1050, -10),
      ],
      `filter="${d.waver(7, 0.03)}"`,
    ),
    d.fill('#000', `filter="${asphalt}" opacity=".3"`),
    d.fill(
      '#000',
      `filter="${d.filter('<feTurbulence type="fractalNoise" baseFrequency=".012" numOctaves="4" seed="11"/><feColorMatrix values="0 0 0 0 .15  0 0 0 0 .13  0 0 0 0 .18  2.2 0 0 0 -1"/>', 0)}" opacity=".4"`,
    ),
    ...times(70, () => {
      const [x, y] = [random.between(0, 1080), random.between(0, 1080)]
      const colour = random.pick(['#ff9a2e', '#ffc83d', '#e8452f', '#ff7f2a'])
      return group(
        times(7, (index) => {
          // Seven circles around a full turn, 6.283 being about two pi. Their centres lie 7 from
          // the middle with a radius of 6, so they overlap into one head.
          const angle = (index / 7) * 6.283
          return circle(
            x + Math.cos(angle) * 7,
            y + Math.sin(angle) * 7,
            6,
            blend(colour, '#7a1a10', (index % 3) * 0.12),
          )
        }),
        `filter="${d.filter('<feDropShadow dx="3" dy="5" stdDeviation="2" flood-opacity=".5"/>')}"`,
      )
    }).slice(0, 26),
    d.glow(260, 160, 760, '#ffd9a0', 0.5),
  )
  return d.finish(0.14, 0.5)
}
