/*
 * Paints a wide beach at sunset from far to near: sky and sun, sea with its light, three waves,
 * sand, and then people, boats, parasols and palms. The horizon and the sun's position are shared
 * values, so the glitter on the water stays under the sun when they move. Wave lines and the edge
 * of the sand come from the same function, surf. Figures and objects are placed by a point and a
 * scale, with larger scales mostly lower down to give distance.
 */
import { circle, Drawing, ellipse, group, path, place, rect, stroke, times } from '../drawing'
import { birds, palm, walker } from '../props'

const dark = { skin: '#3a2140', top: '#4a2648', bottom: '#33203f', hair: '#22142c' }

/**
 * Drawn around the foot of the pole at the origin, with the chair beside it, so place can set it
 * on the sand by that point.
 */
const parasol = (one: string, other: string): string =>
  group([
    stroke('M0 0L6 -92', '#3a2140', 4),
    path('M-62 -74C-46 -122 54 -130 74 -86C30 -96 -18 -92 -62 -74Z', one),
    path('M-30 -83C-16 -112 0 -116 6 -116C14 -112 30 -104 42 -90C16 -94 -8 -90 -30 -83Z', other),
    path('M-78 0L-60 -22L14 -26L22 -46L32 -44L26 -18L30 0L22 0L18 -16L-54 -12L-68 0Z', '#3a2140'),
  ])

/** A crescent-shaped fishing boat drawn up on the sand. */
const moonBoat = group([
  path(
    'M-150 -104C-120 -20 -60 8 0 8C60 8 120 -20 150 -104C118 -58 70 -40 0 -40C-70 -40 -118 -58 -150 -104Z',
    '#2f2142',
  ),
  path(
    'M-146 -98C-112 -44 -62 -28 0 -28C62 -28 112 -44 146 -98C116 -58 70 -40 0 -40C-70 -40 -116 -58 -146 -98Z',
    '#e0a13e',
  ),
  stroke('M-118 -50C-70 -14 70 -14 118 -50', '#c4483f', 6),
  stroke('M10 -36L10 -150M10 -148L54 -118L10 -110', '#2f2142', 5),
  path('M10 -150L56 -134L10 -118Z', '#d9473f'),
])

/** The long beach of Cox’s Bazar at sunset. */
export const coxsBazar = (): Drawing => {
  const d = new Drawing(2000, 800, 31)
  const { random } = d
  const horizon = 372
  const [sunX, sunY] = [1180, 300]
  // The last colour stop, 0.47 of 800, is 376, just under the horizon at 372, so the sky has run
  // through its colours where the sea begins.
  d.add(
    d.fill(
      d.linear([
        [0, '#34508f'],
        [0.16, '#7b6fa6'],
        [0.3, '#ef8a7a'],
        [0.4, '#ffc06c'],
        [0.47, '#fff0b4'],
      ]),
    ),
    d.clouds([0, -80, 2000, 360], '#4b4a86', { density: 0.46, stretch: 4, scale: 0.002, seed: 12 }),
    d.clouds([0, 20, 2000, 300], '#ff9d84', { density: 0.48, stretch: 5, scale: 0.0022, seed: 7 }),
    d.clouds([0, 180, 2000, 180], '#ffe0a0', {
      density: 0.42,
      stretch: 8,
      scale: 0.0026,
      seed: 16,
    }),
    d.glow(sunX, sunY, 600, '#ffd889', 0.95),
    circle(sunX, sunY, 46, '#fffbe2'),
    birds(random, 760, 170, 220, 14, '#5a4a78'),
  )
  d.add(
    rect(
      0,
      horizon,
      2000,
      430,
      d.linear([
        [0, '#ffca85'],
        [0.12, '#e88d7c'],
        [0.34, '#8e6f9c'],
        [1, '#5f6aa0'],
      ]),
    ),
    group(
      times(240, () => {
        // The power crowds the glints towards the horizon: a draw of 0.5 becomes about 0.38. The
        // same share makes nearer ones lower, longer and thicker.
        const share = random.next() ** 1.4
        // Multiplying two draws gathers the glints around the sun's column, which widens from 60
        // either side at the horizon to 480 nearest the viewer.
        const x = sunX + random.between(-1, 1) * random.next() * (60 + share * 420)
        return ellipse(
          x,
          horizon + 4 + share * 190,
          8 + share * 50,
          1 + share * 2.6,
          '#fff0bd',
          `opacity="${random.between(0.3, 0.95).toFixed(2)}"`,
        )
      }),
      'style="mix-blend-mode:screen"',
    ),
    ...times(60, () => {
      const share = random.next()
      const [x, y] = [random.between(-60, 2000), horizon + 8 + share * 150]
      return stroke(
        `M${x} ${y}q${20 + share * 50} ${-3 - share * 6} ${40 + share * 100} 0`,
        '#5a4f8c',
        1 + share * 2,
        'opacity=".35"',
      )
    }),
  )
  // Samples two added sine waves at 51 points, x from 0 to 2000. The path is left open, so it can
  // be stroked as a line or closed by the caller into an area. It strays from y by at most 1.3
  // times swing.
  const surf = (y: number, swing: number, shift: number) =>
    times(51, (step) => {
      const x = step * 40
      return `${step ? 'L' : 'M'}${x} ${(y + Math.sin(x / 210 + shift) * swing + Math.sin(x / 67 + shift * 2) * swing * 0.3).toFixed(1)}`
    }).join('')
  // The dark line uses the same swing and shift as the white one, 7 lower, so it follows the crest
  // as its shadow. Nearer waves swing more and are thicker.
  for (const [index, y] of [452, 492, 540].entries()) {
    d.add(
      stroke(surf(y + 7, 8 + index * 5, index * 1.7), '#4d4a80', 9 + index * 4, 'opacity=".45"'),
      group(
        stroke(surf(y, 8 + index * 5, index * 1.7), '#fff4dc', 6 + index * 5),
        `filter="${d.waver(12 + index * 5, 0.04, 0.07)}"`,
      ),
    )
  }
  // The foam repeats the swing and shift of the sand's edge, 16 and 4, and sits 2 higher. Change
  // them together or the foam leaves the shoreline.
  d.add(
    path(
      `${surf(584, 16, 4)}L2000 800L0 800Z`,
      d.linear([
        [0, '#f4b183'],
        [0.18, '#c98f86'],
        [0.5, '#b58a7c'],
        [1, '#7d6274'],
      ]),
    ),
    path(`${surf(606, 18, 4.3)}L2000 690C1400 650 700 700 0 660Z`, '#ffd7a0', 'opacity=".35"'),
    d.glow(sunX, 630, 330, '#ffdf9a', 0.75),
    group(stroke(surf(582, 16, 4), '#fffaf0', 12), `filter="${d.waver(18, 0.05, 0.08)}"`),
  )
  // Each entry is x, y, scale and clothing. The four with y from 560 to 566 are small and stand
  // about where the water meets the sand, around 584.
  const people: [number, number, number, 'saree' | 'shirt' | 'panjabi'][] = [
    [420, 596, 0.82, 'shirt'],
    [462, 600, 0.78, 'saree'],
    [486, 600, 0.5, 'shirt'],
    [700, 610, 0.9, 'saree'],
    [980, 604, 0.8, 'shirt'],
    [1016, 608, 0.84, 'saree'],
    [1330, 614, 0.95, 'panjabi'],
    [1372, 614, 0.6, 'shirt'],
    [1440, 604, 0.75, 'shirt'],
    [1640, 618, 0.9, 'shirt'],
    [1120, 560, 0.55, 'shirt'],
    [1150, 562, 0.5, 'shirt'],
    [860, 562, 0.5, 'shirt'],
    [1560, 566, 0.52, 'saree'],
  ]
  d.add(
    people.map(([x, y, scale, kind]) => {
      // Used twice: once upright and once as a faint mirror image beneath. Scaling by -1 and
      // moving by 2 * y keeps the line at y in place, so with y 596 a point at 500 lands at 692
      // and the two meet there.
      const figure = walker(dark, kind)
      return (
        group(
          place(figure, x, y, scale),
          `transform="translate(0 ${2 * y}) scale(1 -1)" opacity=".28" filter="${d.waver(8, 0.02, 0.08)}"`,
        ) + place(figure, x, y, scale)
      )
    }),
    place(moonBoat, 1770, 690, 1.1),
    place(moonBoat, 1500, 660, 0.6),
    place(parasol('#e0483e', '#ffe3b0'), 250, 720, 1.25),
    place(parasol('#2f8f83', '#ffe3b0'), 560, 704, 1.05),
    place(palm(random, '#2f1f3c', '#2c2a4a'), 70, 770, 1.7),
    place(palm(random, '#33223f', '#332c50'), 150, 800, 1.35),
    ...times(90, () =>
      ellipse(
        random.between(0, 2000),
        random.between(680, 800),
        random.between(5, 22),
        random.between(1, 4),
        '#4f3a55',
        'opacity=".22"',
      ),
    ),
  )
  return d.finish(0.14, 0.25)
}
