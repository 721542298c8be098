/*
 * Paints three food scenes, fried fish on a leaf, a basket of mangoes and a plate of filled
 * shells, each as a separate function with its own drawing and random source. All three work the
 * same way: they set up shared shadow filters, lay down the background, define small local
 * functions for the repeated items, and add these from back to front. The local functions return
 * markup and put nothing on the canvas themselves, so the order of the add calls and of their
 * arguments decides what covers what. Some of them also draw random values, so adding or moving an
 * item changes the look of those after it.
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
  rect,
  stroke,
  times,
} from '../drawing'
import { table } from './food'

/** Fried hilsa on a banana leaf. */
export const ilish = (): Drawing => {
  const d = new Drawing(1440, 960, 161)
  const { random } = d
  // Each filter is set up once and its reference reused. This wide shadow is for large items such
  // as the leaf, fish and rice bowl; the tighter one below suits the onion, chillies and seeds.
  const heavy = d.filter(
    '<feDropShadow dx="10" dy="16" stdDeviation="13" flood-color="#1a0a04" flood-opacity=".6"/>',
  )
  const small = d.filter(
    '<feDropShadow dx="4" dy="6" stdDeviation="4" flood-color="#1a0a04" flood-opacity=".55"/>',
  )
  // Used both as the painted leaf and as the clip for its veins, so the two edges always agree.
  const leafShape =
    'M40 520C200 250 520 130 860 150C1160 168 1360 300 1410 430C1330 640 1080 800 760 820C420 840 140 730 40 520Z'
  // The veins start along the midrib, whose height falls from about 515 to 427 across the 64
  // steps, and deliberately run past the leaf. The clip trims them. It sits on a separate group
  // from the leaf because it would cut off the leaf's shadow too.
  d.add(
    table(d, '#7a4a30'),
    group(
      path(
        leafShape,
        d.linear(
          [
            [0, '#7fb84a'],
            [0.5, '#4f9a3a'],
            [1, '#2f7030'],
          ],
          60,
        ),
      ),
      `filter="${heavy}"`,
    ),
    group(
      [
        ...times(64, (index) =>
          stroke(
            `M${60 + index * 22} ${515 - index * 1.4}C${90 + index * 22} ${390 - index} ${130 + index * 22} ${250} ${190 + index * 22} 90M${60 + index * 22} ${515 - index * 1.4}C${90 + index * 22} 640 ${130 + index * 22} 760 ${190 + index * 22} 900`,
            index % 2 ? '#2f7030' : '#9fd060',
            2.4,
            'opacity=".4"',
          ),
        ),
        stroke('M40 520C500 500 1000 470 1410 430', '#cfe68a', 13),
        stroke('M40 524C500 506 1000 476 1410 436', '#5f9a3a', 4),
      ],
      `clip-path="${d.clip(path(leafShape, '#000'))}"`,
    ),
  )
  // Builds a slice around 0, 0 with its outline, flesh and bone in proportion to size, then moves
  // and turns it as one piece. Size is half the width, so 176 gives a slice 352 wide.
  const steak = (x: number, y: number, size: number, turn: number) => {
    const shape = `M${-size} ${-size * 0.1}C${-size} ${-size * 0.72} ${-size * 0.4} ${-size * 0.86} 0 ${-size * 0.86}C${size * 0.5} ${-size * 0.86} ${size} ${-size * 0.6} ${size} ${-size * 0.06}C${size * 0.92} ${size * 0.5} ${size * 0.3} ${size * 0.84} ${-size * 0.06} ${size * 0.8}C${-size * 0.6} ${size * 0.76} ${-size} ${size * 0.5} ${-size} ${-size * 0.1}Z`
    // The same outline is used four times: as a dark base that casts the shadow, as flesh, and as
    // two strokes for the skin. Only the flesh gets the rough filter, so the skin keeps a clean
    // line. The five pairs of lines mirror each other at 0.2 to 0.68 of size from the middle.
    return group(
      [
        group(path(shape, '#5f3010'), `filter="${heavy}"`),
        group(
          [
            path(shape, '#d98a2c'),
            ellipse(0, -size * 0.04, size * 0.8, size * 0.62, '#f0b04a'),
            ellipse(-size * 0.34, 0, size * 0.32, size * 0.44, '#f7c96a'),
            ellipse(size * 0.38, 0, size * 0.3, size * 0.42, '#f7c96a'),
          ],
          `filter="${d.rough(4, 0.06)}"`,
        ),
        stroke(shape, '#6a5a58', size * 0.09),
        stroke(shape, '#d9dde4', size * 0.035, 'stroke-dasharray="26 12"'),
        ellipse(0, -size * 0.08, size * 0.1, size * 0.13, '#fff0d0'),
        ellipse(0, -size * 0.08, size * 0.045, size * 0.06, '#8a4a20'),
        stroke(
          times(
            5,
            (index) =>
              `M${-size * (0.2 + index * 0.12)} ${-size * 0.5}q${size * 0.06} ${size * 0.4} 0 ${size * 0.84}M${size * (0.2 + index * 0.12)} ${-size * 0.5}q${-size * 0.06} ${size * 0.4} 0 ${size * 0.84}`,
          ).join(''),
          '#a85a18',
          3.6,
          'opacity=".55"',
        ),
      ],
      `transform="translate(${x} ${y}) rotate(${turn})"`,
    )
  }
  // The slice at 700, 640 comes last because it lies in front of the others.
  d.add(
    steak(430, 500, 176, -14),
    steak(760, 420, 186, 10),
    steak(1080, 480, 166, 26),
    steak(700, 640, 150, -30),
  )
  // The pale band is a stroke 0.3 of r wide, centred on r. For r 42 it covers 35.7 to 48.3, with
  // the dark line at 46.2 inside its outer edge and the thin inner line at about 26.
  const ring = (x: number, y: number, r: number) =>
    group(
      [
        circle(x, y, r, 'none', `stroke="#f7e6f0" stroke-width="${r * 0.3}"`),
        circle(x, y, r * 1.1, 'none', 'stroke="#b0487f" stroke-width="4"'),
        circle(x, y, r * 0.62, 'none', 'stroke="#d08ab0" stroke-width="3"'),
      ],
      `filter="${small}"`,
    )
  // The stalk end is at 0, 0, so a turn swings the chilli around it. The shadow filter is on the
  // outer group, which is not turned, so the shadow falls the same way at every angle.
  const chilli = (x: number, y: number, turn: number, colour: string) =>
    group(
      place(
        path('M0 0C40 -20 120 -16 168 16C120 22 40 26 0 10Z', colour) +
          stroke('M20 -2C60 -12 110 -8 140 6', '#ffffff', 4, 'opacity=".5"') +
          stroke('M-22 2L2 5', '#4f7a2f', 9),
        x,
        y,
        1,
        turn,
      ),
      `filter="${small}"`,
    )
  d.add(
    ring(300, 660, 42),
    ring(366, 706, 34),
    ring(950, 650, 44),
    ring(1040, 676, 32),
    ring(1240, 470, 36),
    chilli(880, 250, 16, '#c9241f'),
    chilli(240, 400, -62, '#4f9a34'),
    chilli(1130, 640, -16, '#c9241f'),
    chilli(520, 270, -10, '#4f9a34'),
    ...times(70, () => {
      const angle = random.between(0, 6.283)
      // Starting at 0.2 leaves a bare patch in the middle of the ellipse, where the fish lies. The
      // share is not corrected for area, so the seeds thin out towards the rim.
      const out = random.between(0.2, 1)
      return circle(
        740 + Math.cos(angle) * out * 560,
        480 + Math.sin(angle) * out * 280,
        random.between(3, 5),
        random.pick(['#3a2418', '#c98a2a']),
        `filter="${small}"`,
      )
    }),
    group(
      [
        circle(1290, 180, 128, '#e8eef0'),
        circle(1290, 180, 114, '#cfd9dc'),
        path(blob(random, 1290, 180, 98, 92, 0.07, 14), '#fffdf6'),
        ...times(260, () => {
          // The square root spreads the grains evenly over the disc, as area grows with the square
          // of the radius. A draw of 0.25 gives radius 45, half the way out, which encloses a
          // quarter of the area.
          const [a, r] = [random.between(0, 6.283), Math.sqrt(random.next()) * 90]
          // The turn is about the grain's own centre, so both formulas must use the same angle and
          // radius. Otherwise the grain would swing away from its place in the bowl.
          return ellipse(
            1290 + Math.cos(a) * r,
            180 + Math.sin(a) * r,
            9,
            2.8,
            random.pick(['#ffffff', '#f2ecd9', '#e6decb']),
            `transform="rotate(${random.between(0, 180).toFixed(0)} ${(1290 + Math.cos(a) * r).toFixed(0)} ${(180 + Math.sin(a) * r).toFixed(0)})"`,
          )
        }),
      ],
      `filter="${heavy}"`,
    ),
    d.glow(240, 100, 800, '#ffe6b0', 0.42),
  )
  return d.finish(0.15, 0.5)
}

/** The first mangoes from Rajshahi. */
export const mangoes = (): Drawing => {
  const d = new Drawing(1440, 960, 171)
  const { random } = d
  const heavy = d.filter(
    '<feDropShadow dx="8" dy="14" stdDeviation="10" flood-color="#2a1408" flood-opacity=".5"/>',
  )
  // Blurred leaves and light spots make the distance look out of focus. The wood grain is noise
  // with a low frequency across and a high one down, which gives long level streaks. The colour
  // matrix fixes the brown and sets opacity to twice the red noise minus 1, so noise of 0.75 shows
  // at half strength and anything under 0.5 vanishes. The clip keeps the grain on the table, from
  // y 640 down.
  d.add(
    d.fill(
      d.linear([
        [0, '#bfe0c0'],
        [0.5, '#e6efb0'],
        [1, '#c9a05a'],
      ]),
    ),
    group(
      times(80, () =>
        ellipse(
          random.between(0, 1440),
          random.between(0, 470),
          random.between(40, 120),
          random.between(16, 40),
          random.pick(['#4f9a4a', '#7fba5a', '#2f7a45', '#cfe68a']),
          `opacity=".6" transform="rotate(${random.between(-50, 50).toFixed(0)} 700 250)"`,
        ),
      ),
      `filter="${d.blur(16)}"`,
    ),
    group(
      times(40, () =>
        circle(
          random.between(0, 1440),
          random.between(0, 500),
          random.between(14, 46),
          '#fff6c0',
          `opacity="${random.between(0.15, 0.5).toFixed(2)}"`,
        ),
      ),
      `filter="${d.blur(5)}" style="mix-blend-mode:screen"`,
    ),
    rect(
      0,
      640,
      1440,
      320,
      d.linear([
        [0, '#d9a56a'],
        [0.1, '#b87a45'],
        [1, '#6a3f26'],
      ]),
    ),
    d.fill(
      '#000',
      `filter="${d.filter('<feTurbulence type="fractalNoise" baseFrequency=".003 .07" numOctaves="4" seed="9"/><feColorMatrix values="0 0 0 0 .2  0 0 0 0 .08  0 0 0 0 .02  2 0 0 0 -1"/>', 0)}" opacity=".35" clip-path="${d.clip(rect(0, 640, 1440, 320, '#000'))}"`,
    ),
  )
  const body =
    'M-24 -104C36 -122 82 -62 76 8C70 70 30 116 -20 114C-42 112 -52 100 -66 92C-62 70 -82 54 -82 12C-82 -40 -62 -92 -24 -104Z'
  const mango = (x: number, y: number, size: number, turn: number) => {
    // Each row needs three colours, ordered from the lit part to the edge. The string casts below
    // would hide a missing one from the compiler.
    const ripe = random.pick([
      ['#ffe04a', '#f7b82f', '#d9482c'],
      ['#f7e05a', '#f2b02f', '#d97a22'],
      ['#b8d24a', '#e6c93a', '#f2702c'],
      ['#ffe06a', '#ffb03a', '#f0662f'],
    ])
    const paint = d.radial(
      [
        [0, '#fff6b0'],
        [0.25, ripe[0] as string],
        [0.65, ripe[1] as string],
        [1, ripe[2] as string],
      ],
      0.36,
      0.3,
      0.78,
    )
    // SVG applies the list from right to left: the fruit is scaled, then turned about its own
    // origin, then moved to x, y. The freckles and stalk are inside the group and follow along.
    return group(
      [
        path(body, paint),
        ellipse(-30, -44, 22, 11, '#fffde0', 'opacity=".7" transform="rotate(-34 -30 -44)"'),
        ...times(14, () =>
          circle(random.between(-60, 60), random.between(-50, 70), 1.8, '#a85a1c', 'opacity=".45"'),
        ),
        stroke('M-20 -102l-6 -20', '#6a4a2a', 7),
      ],
      `transform="translate(${x} ${y}) rotate(${turn}) scale(${size})" filter="${heavy}"`,
    )
  }
  // Only the length varies; the curves' sideways reach is fixed, so a longer leaf looks slimmer.
  // It is turned about its stalk end, and the shadow is kept on the unturned outer group.
  const leaf = (x: number, y: number, long: number, turn: number, colour: string) =>
    group(
      place(
        path(
          `M0 0C${long * 0.3} -34 ${long * 0.8} -28 ${long} 0C${long * 0.8} 24 ${long * 0.3} 30 0 0Z`,
          colour,
        ) + stroke(`M0 0L${long * 0.94} 0`, blend(colour, '#f2ffc0', 0.5), 3),
        x,
        y,
        1,
        turn,
      ),
      `filter="${heavy}"`,
    )
  // The ground shadow and leaves go in first, then the mangoes, roughly from the back row to the
  // front. The leaves fan out in steps of 32 degrees: index 4 sits at 800, 470 with a turn of 8.
  // All of this must come before the basket, whose front hides the lower fruit.
  d.add(
    ellipse(700, 830, 520, 54, '#2a1408', `opacity=".5" filter="${d.blur(14)}"`),
    ...times(7, (index) =>
      leaf(
        320 + index * 120,
        440 + (index % 3) * 30,
        240,
        -120 + index * 32,
        ['#2f7a3c', '#4f9a45', '#1f5f34'][index % 3] as string,
      ),
    ),
    ...[
      [700, 330, 1.06, 10],
      [550, 380, 1, -24],
      [850, 376, 1.02, 40],
      [430, 460, 1.04, -50],
      [980, 456, 1.02, 18],
      [640, 450, 1.12, 24],
      [780, 460, 1.1, -14],
      [530, 520, 1.08, 60],
      [900, 520, 1.1, -40],
      [700, 540, 1.14, 6],
    ].map(([x, y, size, turn]) => mango(x as number, y as number, size as number, turn as number)),
  )
  // Gives one string for each of 11 rows, every one made of 30 cells.
  const weave = times(11, (row) =>
    times(30, (column) => {
      const share = row / 10
      // Narrows the rows to follow the basket's sloping sides. Half the width is 420 in the top
      // row, 365 in the sixth and 310 in the last. The divisor 10 above is the row count less one,
      // so both must change together.
      const half = 420 - share * 110
      const x = 700 - half + (column / 30) * half * 2
      const colour = (row + column) % 2 ? '#d9a04f' : '#b0742f'
      // Cells are 1 wider and 1 taller than their spacing, which closes hairline gaps. The shade
      // is lightest at column 11 and darkens to both sides, reaching 18 / 46, about 0.39, at the
      // right edge. That makes the flat basket look round.
      return rect(
        x,
        560 + row * 24,
        (half * 2) / 30 + 1,
        25,
        blend(colour, '#3a1c0c', Math.abs(column - 11) / 46),
        'rx="5"',
      )
    }).join(''),
  )
  // The rim is stroked after the weave to cover its upper edge. The loose mangoes, leaves and cut
  // fruit follow the basket because they lie on the table in front of it.
  d.add(
    group(
      [
        path('M270 548L1130 548L1010 838L390 838Z', '#7a4a20'),
        ...weave,
        ellipse(700, 556, 436, 30, 'none', 'stroke="#e8b868" stroke-width="26"'),
        ellipse(
          700,
          552,
          436,
          28,
          'none',
          'stroke="#f7d694" stroke-width="6" stroke-dasharray="26 12"',
        ),
      ],
      `filter="${heavy}"`,
    ),
    mango(1190, 800, 1.08, 70),
    mango(1320, 850, 1.0, -20),
    mango(190, 820, 1.1, -64),
    leaf(60, 900, 230, -14, '#3f8a3c'),
    leaf(1160, 900, 210, 10, '#2f7a3c'),
    place(
      [
        path('M-70 -30C-30 -90 60 -90 90 -20C60 40 -40 40 -70 -30Z', '#f2a02c'),
        path('M-56 -28C-24 -72 50 -72 76 -20C50 24 -32 24 -56 -28Z', '#ffc93f'),
        ...times(4, (index) =>
          stroke(
            `M${-40 + index * 28} -58l16 76M${-56 + index * 30} ${-8 - index * 3}l34 -4`,
            '#e08a1c',
            4,
          ),
        ),
      ],
      330,
      890,
      1.1,
    ),
    d.glow(300, 80, 800, '#fff3b0', 0.5),
  )
  return d.finish(0.13, 0.36)
}

/** A plate of fuchka and the sour water that makes it. */
export const fuchka = (): Drawing => {
  const d = new Drawing(1080, 1080, 181)
  const { random } = d
  const heavy = d.filter(
    '<feDropShadow dx="7" dy="11" stdDeviation="8" flood-color="#1a0a14" flood-opacity=".55"/>',
  )
  // Only cells whose row and column add up to an odd number get a red square. The others return an
  // empty string and let the pale base show through.
  const cloth = times(12, (row) =>
    times(12, (column) =>
      (row + column) % 2
        ? rect(column * 92 - 20, row * 92 - 20, 92, 92, '#e0483e', 'opacity=".85"')
        : '',
    ).join(''),
  )
  // The plate is a stack of discs from large to small, each leaving a ring of the one below. The
  // 30 motifs stand 12 degrees apart and close the circle. They lie 337 from the centre, halfway
  // between radii 318 and 356, and so run along the middle of the blue band.
  d.add(
    d.fill('#fff2e0'),
    group(cloth, `transform="rotate(12 540 540) scale(1.14) translate(-70 -70)"`),
    d.fill(
      '#000',
      `filter="${d.filter('<feTurbulence type="fractalNoise" baseFrequency=".5 .5" numOctaves="2" seed="3"/><feColorMatrix values="0 0 0 0 .3  0 0 0 0 .1  0 0 0 0 .1  1 0 0 0 -.4"/>', 0)}" opacity=".5"`,
    ),
    group(
      [
        circle(520, 560, 400, '#2f6f8f'),
        circle(520, 560, 372, '#e8f2f4'),
        circle(520, 560, 356, '#3f8fae'),
        circle(520, 560, 318, '#f7fbfb'),
      ],
      `filter="${heavy}"`,
    ),
    ...times(
      30,
      (index) =>
        `<g transform="rotate(${index * 12} 520 560) translate(520 223)">${path('M0 -11C9 -2 9 6 0 12C-9 6 -9 -2 0 -11Z', '#fff6d4')}</g>`,
    ),
  )
  // Builds one shell from the bottom up: crust, freckles, dark opening, filling, then the
  // toppings. Most measures are shares of r. For r 86 the opening is about 52 in radius and the
  // filling about 46, which leaves a dark edge that reads as depth.
  const shell = (x: number, y: number, r: number) => {
    const crisp = d.radial(
      [
        [0, '#ffe9a8'],
        [0.5, '#f0b850'],
        [0.85, '#c98428'],
        [1, '#8f5416'],
      ],
      0.36,
      0.32,
      0.74,
    )
    return group(
      [
        path(blob(random, x, y, r, r * 0.96, 0.035, 12), crisp),
        ...times(10, () =>
          circle(
            x + random.between(-0.7, 0.7) * r,
            y + random.between(-0.7, 0.7) * r,
            random.between(3, 8),
            '#a8661c',
            'opacity=".35"',
          ),
        ),
        path(blob(random, x + r * 0.04, y - r * 0.02, r * 0.6, r * 0.54, 0.12, 10), '#5f3210'),
        path(blob(random, x + r * 0.04, y, r * 0.53, r * 0.47, 0.14, 10), '#d99a34'),
        ...times(13, () =>
          circle(
            x + random.between(-0.36, 0.4) * r,
            y + random.between(-0.32, 0.34) * r,
            r * random.between(0.07, 0.12),
            random.pick(['#f2cf7a', '#e8b850', '#c98a2c', '#f7e0a0']),
          ),
        ),
        ...times(9, () =>
          rect(
            x + random.between(-0.4, 0.3) * r,
            y + random.between(-0.4, 0.3) * r,
            r * 0.18,
            r * 0.07,
            random.pick(['#4f9a34', '#7fc04a', '#d9303a', '#f7e6f0']),
            `transform="rotate(${random.between(0, 180).toFixed(0)} ${x} ${y})"`,
          ),
        ),
        ...times(8, () =>
          stroke(
            `M${x + random.between(-0.4, 0.3) * r} ${y + random.between(-0.4, 0.2) * r}l${random.between(-14, 14)} ${random.between(6, 16)}`,
            '#fff6d8',
            3,
          ),
        ),
      ],
      `filter="${heavy}"`,
    )
  }
  // A step of 0.785 is close to an eighth of a full turn, so eight shells close the ring. Their
  // centres are about 164 apart, less than the width of 172, so neighbours overlap slightly. They
  // reach from 128 to 300 out from the centre, which clears the bowl of radius 112 and stays
  // within the plate's inner disc of 318.
  d.add(
    ...times(8, (index) =>
      shell(520 + Math.cos(index * 0.785) * 214, 560 + Math.sin(index * 0.785) * 214, 86),
    ),
    group(
      [
        circle(520, 560, 112, '#c9552c'),
        circle(520, 560, 100, '#f0dcc0'),
        circle(
          520,
          560,
          92,
          d.radial([
            [0, '#a8742c'],
            [1, '#6a4014'],
          ]),
        ),
        ...times(22, () => {
          // The square root again spreads the bits evenly. The reach of 80 plus the largest radius
          // of 5 stays inside the liquid's radius of 92.
          const [a, r] = [random.between(0, 6.283), Math.sqrt(random.next()) * 80]
          return circle(
            520 + Math.cos(a) * r,
            560 + Math.sin(a) * r,
            random.between(2.6, 5),
            random.pick(['#d9303a', '#4f9a34', '#f2c95a']),
          )
        }),
        ellipse(492, 530, 34, 12, '#fff0c0', 'opacity=".45" transform="rotate(-30 492 530)"'),
      ],
      `filter="${heavy}"`,
    ),
    group(
      [
        circle(950, 170, 118, '#f0dcc0'),
        circle(950, 170, 100, '#fffaf0'),
        ...times(17, () => {
          // The reach of 76 plus half a slice's length, 20, comes to 96, so no slice pokes past
          // the dish's inner disc of 100 whatever its turn.
          const [a, r] = [random.between(0, 6.283), Math.sqrt(random.next()) * 76]
          return ellipse(
            950 + Math.cos(a) * r,
            170 + Math.sin(a) * r,
            20,
            7,
            random.pick(['#4f9a34', '#7fc04a', '#f2d0e0']),
            `transform="rotate(${random.between(0, 180).toFixed(0)} ${(950 + Math.cos(a) * r).toFixed(0)} ${(170 + Math.sin(a) * r).toFixed(0)})"`,
          )
        }),
      ],
      `filter="${heavy}"`,
    ),
    group(
      [
        path('M820 1000L1010 850L1036 880L850 1034Z', '#c9d3d8'),
        ellipse(1040, 838, 62, 40, '#dfe8ec', 'transform="rotate(-40 1040 838)"'),
      ],
      `filter="${heavy}"`,
    ),
    d.glow(200, 120, 760, '#fff0c0', 0.5),
  )
  return d.finish(0.13, 0.4)
}
