/*
 * Paints a 1080 by 1440 sunrise as SVG markup, back to front: sky and sun, five ridges with mist
 * between them, the near slope with its plants and cottage, then three people. Order matters
 * because whatever is added later covers what is already there. The cottage is built once when the
 * module loads, while everything else is built inside the one function. Birds, ridges, trees and
 * grass draw their values in turn from the drawing's single random source, so an extra draw early
 * on shifts the values that later shapes receive.
 */
import { blend, circle, Drawing, group, path, place, ridge, stroke, times } from '../drawing'
import { birds, tree, walker } from '../props'

/** A cottage on stilts with a red roof. */
const cottage = group([
  stroke('M-60 0L-60 44M-20 0L-20 56M24 0L24 56M62 0L62 40', '#3a2434', 7),
  path('M-72 -4L72 -4L66 -62L-66 -62Z', '#8a5234'),
  stroke('M-66 -48L66 -48M-68 -32L68 -32M-70 -17L70 -17', '#5f3524', 2.4),
  path('M-16 -4L-16 -50L16 -50L16 -4Z', '#ffc870'),
  path('M-94 -56L-46 -112L50 -112L94 -56Z', '#b8342f'),
  path('M-46 -112L50 -112L94 -56L30 -56Z', '#d94a3a'),
  stroke('M-88 6L88 6M-84 -12L-84 6M84 -12L84 6', '#5f3524', 5),
])

/** Sunrise above the clouds in the hills of Sajek. */
export const hillSunrise = (): Drawing => {
  const d = new Drawing(1080, 1440, 81)
  const { random } = d
  // The last colour stop is at 0.54, and an SVG gradient holds its last colour beyond that, so the
  // rest of the sky stays pale behind the ridges. The glow goes in before the sun's disc, which
  // keeps the disc's edge crisp.
  d.add(
    d.fill(
      d.linear([
        [0, '#27407a'],
        [0.2, '#6f6fa6'],
        [0.36, '#f2909a'],
        [0.46, '#ffc98a'],
        [0.54, '#fff0c0'],
      ]),
    ),
    d.clouds([0, -80, 1080, 520], '#ffb3a0', { density: 0.46, stretch: 4, scale: 0.003, seed: 22 }),
    d.glow(640, 640, 700, '#ffe2a0', 0.95),
    circle(640, 640, 70, '#fffbe6'),
    birds(random, 300, 380, 120, 8, '#4f4f86'),
  )
  // Listed from far to near. The y values grow downwards and the colours darken, and the loop
  // paints in this order, so a new row belongs at its place by y.
  const layers = [
    { y: 676, rough: 34, colour: '#c98fa6' },
    { y: 742, rough: 44, colour: '#a573a0' },
    { y: 826, rough: 52, colour: '#7d5f9a' },
    { y: 930, rough: 56, colour: '#56508c' },
    { y: 1050, rough: 50, colour: '#3a4478' },
  ]
  // Each ridge is followed by its own two mist banks, so the next ridge covers the lower part of
  // that mist. The index varies the waver and the seeds: the fifth ridge gets waver 22 and cloud
  // seeds 44 and 64.
  layers.forEach(({ y, rough, colour }, index) => {
    d.add(
      group(
        path(
          ridge(random, 1080, y, rough, 1440, 7 + index),
          d.linear([
            [0, blend(colour, '#ffd0a0', 0.3)],
            [0.35, colour],
            [1, blend(colour, '#fff0e0', 0.5)],
          ]),
        ),
        `filter="${d.waver(10 + index * 3, 0.02)}"`,
      ),
      d.clouds([-40, y + 6, 1160, 190], '#fff6ee', {
        density: 0.68,
        stretch: 3.4,
        scale: 0.0042,
        seed: 40 + index,
        soft: 4,
      }),
      d.clouds([-40, y + 60, 1160, 150], '#ffd9d0', {
        density: 0.55,
        stretch: 4,
        scale: 0.005,
        seed: 60 + index,
        soft: 3,
      }),
    )
  })
  // The slope's outline runs past the canvas on the left, right and bottom so that none of those
  // edges shows. The cottage and its window glow stay outside the wavered group and come after it,
  // so no grass covers them.
  d.add(
    group(
      [
        path(
          'M-40 1500L-40 1168C120 1130 250 1150 380 1196C520 1246 700 1300 1120 1290L1120 1500Z',
          d.linear([
            [0, '#3f6a3f'],
            [0.4, '#23452f'],
            [1, '#101f24'],
          ]),
        ),
        ...times(9, () =>
          place(
            tree(random, '#2f2a2c', '#2c5a38'),
            random.between(-10, 150),
            random.between(1172, 1210),
            random.between(0.6, 1),
          ),
        ),
        ...times(220, () => {
          const x = random.between(-10, 1090)
          // Keeps the roots near the curve of the slope. At x 200 the result is 1160 + 22 = 1182,
          // at x 600 it is 1206 + 52.8 = 1258.8, and from about x 722 the cap holds it at 1288.
          const y = x < 380 ? 1160 + x * 0.11 : Math.min(1288, 1206 + (x - 380) * 0.24)
          // The minus sign before the last number is part of the text, so that range must stay
          // positive; a negative draw would put two minus signs into the path.
          return stroke(
            `M${x} ${y + 8}q${random.between(-8, 8)} -14 ${random.between(-12, 12)} -${random.between(14, 34)}`,
            random.pick(['#5f8f4a', '#8fae55', '#2f5f38']),
            3,
          )
        }),
      ],
      `filter="${d.waver(8, 0.05)}"`,
    ),
    place(cottage, 270, 1140, 1.5),
    d.glow(270, 1110, 130, '#ffcf7a', 0.6),
  )
  // Drawn with the seat at 0, 0 and the legs reaching right, so the x and y given to place are the
  // spot where the person sits.
  const sitting = (colour: string) =>
    group([
      path('M-18 0C-24 -34 -16 -60 0 -62C16 -60 22 -30 18 0Z', colour),
      stroke('M10 -4L40 -10L52 18', '#22304a', 12),
      circle(1, -76, 12, '#7a4a30'),
      path('M-12 -74C-14 -94 14 -94 14 -76C6 -82 -2 -82 -6 -66Z', '#17131a'),
      stroke('M12 -46L30 -24', '#7a4a30', 6),
    ])
  d.add(
    place(sitting('#e0483e'), 660, 1284, 1.3),
    place(sitting('#f2b134'), 740, 1290, 1.24),
    place(
      walker({ skin: '#7a4a30', top: '#f4efe2', bottom: '#2c3a5a', hair: '#17131a' }),
      930,
      1306,
      1.5,
    ),
  )
  return d.finish(0.13, 0.3)
}
