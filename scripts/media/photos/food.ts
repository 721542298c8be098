/*
 * Draws a plate of rice and its side dishes from above, as SVG layers in which later shapes lie on
 * top. Helpers that need gradients or filters get them from the Drawing and put the returned
 * references into their markup, while leaf and lemon work from plain numbers. The main function
 * stacks table, cloth, plate, rice, toppings and side dishes, then adds steam, a warm glow and
 * finish. Rice, meat and garnish draw fresh random values on each call, so the order of calls
 * shapes the picture.
 */
import {
  blend,
  blob,
  circle,
  Drawing,
  ellipse,
  group,
  path,
  place,
  type Random,
  rect,
  stroke,
  times,
} from '../drawing'
import { steam } from '../props'

/** A table of dark planks, seen from above. */
export const table = (d: Drawing, colour: string): string => {
  // Each plank is 3 units narrower than its sixth of the width, so the dark fill behind shows as a
  // seam. Parity picks lighter or darker and the remainder by 3 picks the strength, which gives
  // six different tints.
  const planks = times(6, (index) => {
    const width = d.width / 6
    return rect(
      index * width,
      0,
      width - 3,
      d.height,
      blend(colour, index % 2 ? '#ffffff' : '#000000', 0.05 + (index % 3) * 0.025),
    )
  })
  // The noise changes far more slowly down the canvas than across it, which draws it out into
  // streaks along the planks. The matrix fixes the colour to dark brown and sets opacity to 2.4
  // times red minus 0.95, so noise below about 0.4 turns clear. The black fill it is applied to
  // does not show.
  const grain = d.filter(
    '<feTurbulence type="fractalNoise" baseFrequency=".05 .0035" numOctaves="4" seed="5"/>' +
      '<feColorMatrix values="0 0 0 0 .08  0 0 0 0 .03  0 0 0 0 .02  2.4 0 0 0 -.95"/>',
    0,
  )
  return (
    d.fill(blend(colour, '#000000', 0.55)) +
    planks.join('') +
    d.fill('#000', `filter="${grain}" opacity=".6"`)
  )
}

const plate = (
  d: Drawing,
  x: number,
  y: number,
  r: number,
  china: string,
  band: string,
): string => {
  const motif = times(28, (index) => {
    const angle = (index / 28) * 360
    // The transforms act from right to left: the petal moves out to 0.9 of the radius, turns about
    // the origin, then travels to the plate's centre. With r at 400, index 7 turns by 90 degrees
    // and ends 360 units to the right.
    return `<g transform="translate(${x} ${y}) rotate(${angle.toFixed(1)}) translate(0 ${-r * 0.9})">${path('M0 -9C7 -3 7 5 0 10C-7 5 -7 -3 0 -9Z', band)}${circle(15, 0, 2.6, band)}</g>`
  })
  return group([
    ellipse(
      x + r * 0.06,
      y + r * 0.09,
      r * 1.02,
      r * 1.02,
      '#000',
      `opacity=".5" filter="${d.blur(18)}"`,
    ),
    circle(
      x,
      y,
      r,
      d.radial(
        [
          [0, china],
          [0.74, china],
          [0.78, blend(china, '#000000', 0.18)],
          [0.82, '#ffffff'],
          [0.97, china],
          [1, blend(china, '#000000', 0.22)],
        ],
        0.47,
        0.45,
        0.55,
      ),
    ),
    circle(x, y, r * 0.975, 'none', `stroke="${band}" stroke-width="4"`),
    ...motif,
  ])
}

/**
 * The square root spreads points evenly over the area. Without it half of them would crowd into
 * the inner half of the radius, which is only a quarter of the disc. The third value is the
 * distance from the centre as a share of r, so callers can shade by it.
 */
const scatterIn = (random: Random, x: number, y: number, r: number): [number, number, number] => {
  const angle = random.between(0, Math.PI * 2)
  const out = Math.sqrt(random.next())
  return [x + Math.cos(angle) * out * r, y + Math.sin(angle) * out * r, out]
}

/**
 * The leaf grows from 0, 0 along positive x, so x and y are the stalk end and not the middle.
 */
const leaf = (x: number, y: number, long: number, turn: number, colour: string): string =>
  place(
    path(
      `M0 0C${long * 0.3} ${-long * 0.36} ${long * 0.8} ${-long * 0.3} ${long} 0C${long * 0.8} ${long * 0.3} ${long * 0.3} ${long * 0.36} 0 0Z`,
      colour,
    ) + stroke(`M${long * 0.06} 0L${long * 0.9} 0`, blend(colour, '#f2ffd0', 0.4), 1.6),
    x,
    y,
    1,
    turn,
  )

const lemon = (x: number, y: number, r: number): string =>
  group([
    circle(x, y, r, '#e3b51f'),
    circle(x, y, r * 0.88, '#fff3b8'),
    ...times(8, (index) => {
      // Each segment gives up 0.08 radians at both sides, leaving 0.16 of pale pith between
      // neighbours. Index 0 runs from 0.08 to about 0.71.
      const [from, to] = [(index / 8) * 6.283 + 0.08, ((index + 1) / 8) * 6.283 - 0.08]
      const at = (angle: number, reach: number) =>
        `${(x + Math.cos(angle) * r * reach).toFixed(1)} ${(y + Math.sin(angle) * r * reach).toFixed(1)}`
      return path(
        `M${at((from + to) / 2, 0.12)}L${at(from, 0.76)}Q${at((from + to) / 2, 0.88)} ${at(to, 0.76)}Z`,
        index % 2 ? '#f7d648' : '#fae06c',
      )
    }),
  ])

/** Kacchi biryani on a china plate, with everything that belongs beside it. */
export const biryani = (): Drawing => {
  const d = new Drawing(1080, 1080, 41)
  const { random } = d
  const [cx, cy] = [530, 560]
  d.add(table(d, '#5b3524'))
  d.add(
    group(
      [
        path('M-40 180L320 -60L470 120L120 400Z', '#b8302f'),
        ...times(9, (index) =>
          stroke(
            `M${-40 + index * 42} ${180 - index * 27}l150 220`,
            '#f3c14b',
            index % 2 ? 3 : 9,
            'opacity=".8"',
          ),
        ),
      ],
      `filter="${d.rough(2, 0.3)}"`,
    ),
    plate(d, cx, cy, 400, '#f7f1e4', '#2f6f9f'),
  )
  const grains = (count: number, x: number, y: number, r: number) =>
    times(count, () => {
      const [gx, gy, out] = scatterIn(random, x, y, r)
      const colour = random.pick([
        '#fff8e6',
        '#fdeec6',
        '#fbe3a2',
        '#f7c95a',
        '#f2a63a',
        '#fff3d4',
        '#ffe9b8',
      ])
      // Grains brown towards the rim: at most 0.18 comes from the distance and 0.16 from chance,
      // so the mix stays within 0.34.
      const tone = blend(colour, '#7a4a1c', out * 0.18 + random.between(0, 0.16))
      const turn = random.between(0, 180).toFixed(0)
      // Taking off half the width and height makes gx, gy the middle of the grain, and rotate
      // needs that same point, or the grain would swing round the canvas corner.
      return `<rect x="${(gx - 12).toFixed(1)}" y="${(gy - 2.6).toFixed(1)}" width="24" height="5.2" rx="2.6" fill="${tone}" transform="rotate(${turn} ${gx.toFixed(1)} ${gy.toFixed(1)})"/>`
    })
  const shadow = d.filter(
    '<feDropShadow dx="2" dy="3" stdDeviation="1.6" flood-color="#4a2408" flood-opacity=".55"/>',
  )
  const heavy = d.filter(
    '<feDropShadow dx="6" dy="10" stdDeviation="8" flood-color="#3a1804" flood-opacity=".6"/>',
  )
  // The filter sits on each group of 520 grains, so 3120 grains need six filter passes. Splitting
  // them lets every layer cast a shadow on the one below, which a single group could not do. The
  // brown disc fills the gaps between grains.
  d.add(
    circle(cx, cy, 292, '#b06a22', `filter="${heavy}"`),
    ...times(6, () => group(grains(520, cx, cy, 286), `filter="${shadow}"`)),
  )
  // The three groups repeat one transform so that base, surface and highlights stay aligned. The
  // upper shapes are slightly smaller, which leaves the dark base showing as a rim.
  const meat = (x: number, y: number, size: number, turn: number) =>
    group([
      group(
        path(blob(random, 0, 0, size, size * 0.66, 0.16, 9), '#7a3a17'),
        `transform="translate(${x} ${y}) rotate(${turn})" filter="${heavy}"`,
      ),
      group(
        [
          path(blob(random, 0, 0, size * 0.95, size * 0.6, 0.14, 9), '#97501f'),
          path(blob(random, -size * 0.2, -size * 0.16, size * 0.55, size * 0.3, 0.2, 8), '#b86a2c'),
        ],
        `transform="translate(${x} ${y}) rotate(${turn})" filter="${d.rough(5, 0.05)}"`,
      ),
      group(
        [
          path(blob(random, -size * 0.3, -size * 0.26, size * 0.2, size * 0.07, 0.3, 6), '#ffe2b0'),
          path(blob(random, size * 0.16, -size * 0.3, size * 0.14, size * 0.05, 0.3, 6), '#ffe2b0'),
        ],
        `transform="translate(${x} ${y}) rotate(${turn})" opacity=".8"`,
      ),
    ])
  const egg = (x: number, y: number, turn: number) =>
    place(
      [
        ellipse(0, 0, 62, 48, '#fffdf6', `filter="${heavy}"`),
        ellipse(
          0,
          0,
          62,
          48,
          d.radial(
            [
              [0, '#ffffff'],
              [0.8, '#fff9ea'],
              [1, '#e6d6ba'],
            ],
            0.4,
            0.35,
            0.7,
          ),
        ),
        circle(
          6,
          0,
          27,
          d.radial(
            [
              [0, '#ffc940'],
              [0.7, '#f7a927'],
              [1, '#d9851a'],
            ],
            0.4,
            0.4,
            0.6,
          ),
        ),
        ellipse(-4, -10, 8, 4, '#fff4cf', 'opacity=".8"'),
      ],
      x,
      y,
      1,
      turn,
    )
  // The last 120 grains come after the meat and eggs so that some rice lies over them and they
  // look half buried. Leaves and fried strands follow on top of that.
  d.add(
    meat(cx - 108, cy - 62, 96, -18),
    meat(cx + 92, cy - 112, 84, 30),
    meat(cx + 8, cy + 64, 104, 8),
    meat(cx - 140, cy + 112, 66, 60),
    group(
      [
        ellipse(cx + 158, cy + 40, 56, 44, '#e09a2f'),
        ellipse(cx + 146, cy + 28, 30, 20, '#f6c25f'),
      ],
      `filter="${heavy}"`,
    ),
    egg(cx + 118, cy + 150, 24),
    egg(cx - 30, cy - 178, -12),
    group(grains(120, cx, cy, 250), `filter="${shadow}"`),
    ...times(9, () => {
      const [x, y] = scatterIn(random, cx, cy, 230)
      return group(
        leaf(
          x,
          y,
          random.between(26, 46),
          random.between(0, 360),
          random.pick(['#3f8a35', '#5da03f', '#2f6f2c']),
        ),
        `filter="${shadow}"`,
      )
    }),
    ...times(16, () => {
      const [x, y] = scatterIn(random, cx, cy, 240)
      return group(
        stroke(
          `M${x} ${y}q${random.between(-18, 18)} ${random.between(6, 20)} ${random.between(-30, 30)} ${random.between(8, 26)}`,
          random.pick(['#7a3412', '#93481a']),
          5,
        ),
        `filter="${shadow}"`,
      )
    }),
    group(
      [leaf(cx - 214, cy + 28, 120, -76, '#4f9a34'), leaf(cx - 196, cy + 30, 110, -62, '#3a7f2c')],
      `filter="${heavy}"`,
    ),
  )
  // The filling is not moved with the bowl, so its shapes must already use canvas coordinates
  // around the same x and y.
  const bowl = (x: number, y: number, r: number, filling: string[]) =>
    group([
      circle(x + 8, y + 14, r * 1.02, '#000', `opacity=".5" filter="${d.blur(14)}"`),
      circle(
        x,
        y,
        r,
        d.radial(
          [
            [0, '#8a5a2c'],
            [0.82, '#b97f3e'],
            [0.9, '#f0c27a'],
            [1, '#8a5424'],
          ],
          0.45,
          0.42,
          0.56,
        ),
      ),
      ...filling,
    ])
  d.add(
    bowl(930, 190, 128, [
      circle(930, 190, 104, '#f4f0df'),
      ...times(40, () => {
        // A radius of 88 keeps the pieces on the disc of 104: even a slice reaching 14 further out
        // ends at 102.
        const [x, y] = scatterIn(random, 930, 190, 88)
        return random.chance(0.5)
          ? circle(
              x,
              y,
              random.between(5, 11),
              random.pick(['#d9434a', '#7fb545', '#4f8f35', '#e86a5a']),
            )
          : ellipse(
              x,
              y,
              14,
              5,
              '#cfe6a2',
              `transform="rotate(${random.between(0, 180).toFixed(0)} ${x.toFixed(0)} ${y.toFixed(0)})"`,
            )
      }),
    ]),
    group([lemon(182, 906, 62), lemon(262, 968, 56)], `filter="${heavy}"`),
    group(
      [
        leaf(76, 804, 110, -40, '#2f7a2c'),
        path('M900 960C940 900 1010 900 1050 868C1032 930 980 976 910 976Z', '#3d8f2f'),
        stroke('M1048 870l18 -22', '#6f8f3a', 8),
      ],
      `filter="${heavy}"`,
    ),
    circle(140, 170, 96, '#000', `opacity=".4" filter="${d.blur(14)}" transform="translate(8 14)"`),
    circle(
      140,
      170,
      92,
      d.radial([
        [0, '#ffffff', 0.5],
        [0.8, '#e8f2f4', 0.55],
        [1, '#ffffff', 0.9],
      ]),
    ),
    circle(
      140,
      170,
      76,
      d.radial([
        [0, '#f3f7e4'],
        [1, '#dfe8c4'],
      ]),
    ),
    leaf(118, 160, 58, 20, '#4f9a34'),
    place(steam(520, d.blur(22)), cx, 560),
    d.glow(220, 120, 720, '#ffe3b0', 0.34),
  )
  return d.finish(0.16, 0.5)
}
