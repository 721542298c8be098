/*
 * Paints a decorated tin panel on a 1080 by 1080 Drawing: a scalloped border, a framed landscape,
 * two facing peacocks and a lettered banner. Reused motifs are built as strings around a local
 * origin and then placed, some of them more than once. A clip with the same shape as the sky panel
 * keeps the landscape and birds inside the frame, while the banner, scratches and corner studs are
 * added unclipped on top. Most of the layout is fixed arithmetic; random values serve the water
 * marks and scratches.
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
  stroke,
  times,
} from '../drawing'

/** The painted back of a rickshaw, with two peacocks and a river that runs uphill. */
export const rickshawArt = (): Drawing => {
  const d = new Drawing(1080, 1080, 211)
  const { random } = d
  const [yellow, red, green, blue, pink] = ['#ffd21f', '#e0202f', '#0f9a5a', '#1f5fd0', '#ff4f9a']
  const tin = d.rough(1.2, 0.012)
  // Calls make at the centre of equal slots across the width. With 18 slots the centres are 30, 90
  // and so on to 1050, so circles of radius 44 overlap into a continuous edging.
  const scallop = (count: number, make: (x: number, index: number) => string) =>
    times(count, (index) => make(((index + 0.5) / count) * 1080, index)).join('')
  // Border circles are centred on the picture's edges, so half of each falls outside. The yellow,
  // navy and sky panels then cover their inner parts, which is why the panels must come after the
  // scallops.
  d.add(
    d.fill('#1a1228'),
    group(
      [
        rect(0, 0, 1080, 1080, red),
        scallop(
          18,
          (x, index) =>
            circle(x, 0, 44, index % 2 ? yellow : green) +
            circle(x, 0, 26, index % 2 ? pink : '#ffffff'),
        ),
        scallop(
          18,
          (x, index) =>
            circle(x, 1080, 44, index % 2 ? yellow : green) +
            circle(x, 1080, 26, index % 2 ? pink : '#ffffff'),
        ),
        ...times(18, (index) => {
          // The slot formula is repeated down the height for the sides. The right edge swaps the
          // colour pairs, so a green circle on the left faces a yellow one on the right.
          const y = ((index + 0.5) / 18) * 1080
          return (
            circle(0, y, 44, index % 2 ? yellow : green) +
            circle(0, y, 26, index % 2 ? pink : '#fff') +
            circle(1080, y, 44, index % 2 ? green : yellow) +
            circle(1080, y, 26, index % 2 ? '#fff' : pink)
          )
        }),
        rect(66, 66, 948, 948, yellow, 'rx="34"'),
        rect(82, 82, 916, 916, '#0f2f7a', 'rx="26"'),
        rect(
          94,
          94,
          892,
          892,
          d.linear([
            [0, '#2a7fe0'],
            [0.34, '#8fd0ff'],
            [0.5, '#ffe9a0'],
            [0.58, '#ffb35a'],
          ]),
          'rx="20"',
        ),
      ],
      `filter="${tin}"`,
    ),
  )
  // Position, size and corner radius repeat those of the sky panel. If one changes the other must
  // too, or the scenery will spill over the frame or stop short of it.
  const clip = d.clip(rect(94, 94, 892, 892, '#000', 'rx="20"'))
  // Each step of 0.2618 radians is 15 degrees, a full turn over 24 rays, and a ray fills 0.13 of
  // it, so rays and gaps are nearly equal. The length of 900 exceeds the 682 or so from the sun to
  // the farthest panel corner, and the clip trims the rest.
  const rays = times(
    24,
    (index) =>
      `<path d="M540 470L${540 + Math.cos(index * 0.2618) * 900} ${470 + Math.sin(index * 0.2618) * 900}L${540 + Math.cos(index * 0.2618 + 0.13) * 900} ${470 + Math.sin(index * 0.2618 + 0.13) * 900}Z" fill="#fff2a0" opacity=".4"/>`,
  )
  // The house stands on y = 0 and is centred on x = 0, so the coordinates given when it is placed
  // again are those of its doorstep, whatever the scale.
  const house = place(
    [
      rect(-60, -56, 120, 56, '#fff0d0'),
      path('M-80 -52L0 -120L80 -52Z', red),
      rect(-16, -40, 32, 40, blue),
      rect(-48, -42, 20, 20, blue),
      rect(28, -42, 20, 20, blue),
    ],
    0,
    0,
  )
  // Painted far to near: rays, sun, hills, houses, palms, river, wave marks and lotuses. The river
  // has to follow the hills because its narrow upper end is drawn over them.
  d.add(
    group(
      [
        ...rays,
        circle(540, 470, 96, '#ff5a2a'),
        circle(540, 470, 78, '#ffd21f'),
        path('M94 560C200 470 320 460 430 540C560 440 740 450 986 560L986 700L94 700Z', '#2fae5a'),
        path('M94 600C260 520 420 540 560 590C700 530 860 540 986 600L986 720L94 720Z', '#0f8a4a'),
        place(house, 250, 560, 0.95),
        place(house, 830, 566, 0.85),
        ...[
          [150, 560, 1],
          [360, 568, 0.8],
          [720, 566, 0.9],
          [930, 570, 1],
        ].map(([x, y, s]) =>
          place(
            [
              stroke('M0 0L0 -110', '#7a4a20', 10),
              ...times(7, (index) =>
                path(
                  `M0 -108Q${(index - 3) * 26} -168 ${(index - 3) * 36} ${-108 + Math.abs(index - 3) * 14}Q${(index - 3) * 20} -134 0 -108Z`,
                  index % 2 ? '#0f8a4a' : '#5fd07a',
                ),
              ),
            ],
            x as number,
            y as number,
            s as number,
          ),
        ),
        path(
          'M470 600C560 660 420 720 94 780L94 986L986 986L986 800C700 760 640 680 620 600Z',
          blue,
        ),
        ...times(22, () =>
          stroke(
            `M${random.between(110, 940)} ${random.between(760, 970)}q18 -14 36 0t36 0`,
            '#bfe6ff',
            5,
          ),
        ),
        ...times(9, (index) => {
          // Nine flowers stand 96 apart from x = 160 to 928, alternating between y = 930 and 956
          // so the row does not look ruled. Their petals turn from -66 to 66 degrees in steps of
          // 22, with the fourth upright.
          const [x, y] = [160 + index * 96, 930 + (index % 2) * 26]
          return group([
            ...times(
              7,
              (petal) =>
                `<g transform="translate(${x} ${y}) rotate(${-66 + petal * 22})">${path('M0 0C16 -16 14 -44 0 -58C-14 -44 -16 -16 0 0Z', petal % 2 ? pink : '#ffc0dc', 'stroke="#b01050" stroke-width="2.5"')}</g>`,
            ),
            ellipse(x, y + 3, 34, 8, '#5fd07a'),
          ])
        }),
      ],
      `clip-path="${clip}"`,
    ),
  )
  // Draws the bird facing right with its tail fanned around the origin. The long feathers come
  // first, then the shorter row, then the body, which covers the point where the feathers meet.
  const peacock = group([
    ...times(13, (index) => {
      // Turns run from -118 to 8 degrees. As a feather points straight up before turning, -90 lies
      // flat to the left, so most of the fan opens behind the bird. Feather 6 stands at -118 + 63
      // = -55.
      const turn = -118 + index * 10.5
      return `<g transform="rotate(${turn})">${stroke('M0 0L0 -300', '#0f8a4a', 9)}${ellipse(0, -306, 33, 46, '#0f9a5a', 'stroke="#ffd21f" stroke-width="5"')}${ellipse(0, -304, 21, 29, '#ffd21f')}${ellipse(0, -300, 13, 17, '#1f5fd0')}${circle(0, -297, 6, '#e0202f')}</g>`
    }),
    ...times(
      10,
      (index) =>
        `<g transform="rotate(${-108 + index * 10.5})">${ellipse(0, -208, 22, 32, '#1fb06a', 'stroke="#ffd21f" stroke-width="4"')}${circle(0, -206, 9, '#1f5fd0')}</g>`,
    ),
    path(
      'M-30 30C-60 -20 -20 -70 30 -60C60 -54 62 -100 60 -140C60 -176 104 -178 106 -142C108 -90 100 10 50 40C20 56 -14 52 -30 30Z',
      '#1f4fd0',
      'stroke="#ffd21f" stroke-width="5"',
    ),
    ...times(9, (index) =>
      path(
        `M${-6 + (index % 3) * 24} ${-30 + Math.floor(index / 3) * 20}q12 14 24 0`,
        'none',
        'stroke="#7fd0ff" stroke-width="4"',
      ),
    ),
    path('M104 -150L134 -138L104 -130Z', '#ffb32e'),
    circle(88, -150, 7, '#ffffff'),
    circle(90, -150, 3.6, '#101020'),
    stroke('M78 -172L70 -204M86 -174L86 -208M94 -172L102 -204', '#1f4fd0', 4),
    circle(70, -208, 6, yellow),
    circle(86, -212, 6, red),
    circle(102, -208, 6, yellow),
    stroke('M10 48L6 92M30 46L34 90M-6 94l24 0M24 92l24 0', '#e08a1c', 7),
  ])
  // The closing steps widen the artwork's silhouette by 4 units, fill it with dark colour and lay
  // the original on top, leaving an even outline. The empty merge node takes the result just
  // before it, so nothing may be inserted between the last composite and the merge. On a group the
  // outline follows the combined silhouette, not the separate shapes.
  const outline = d.filter(
    '<feMorphology in="SourceAlpha" operator="dilate" radius="4"/><feFlood flood-color="#1a1228"/><feComposite in2="SourceAlpha" operator="out" result="none"/><feMorphology in="SourceAlpha" operator="dilate" radius="4" result="wide"/><feFlood flood-color="#1a1228"/><feComposite in2="wide" operator="in"/><feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/></feMerge>',
  )
  // The birds stand 210 units either side of the centre line at 540, with scales of opposite sign.
  // SVG applies a filter before a clip on the same element, so their outline is trimmed at the
  // panel too. The banner text follows an invisible curve found through the id arc, which must
  // stay unique in the document; starting at 50% with a middle anchor centres the words.
  d.add(
    group(
      [place(peacock, 330, 800, 0.98), place(peacock, 750, 800, -0.98)],
      `filter="${outline}" clip-path="${clip}"`,
    ),
    group(
      [
        path(
          'M180 150C360 96 720 96 900 150L880 248C720 200 360 200 200 248Z',
          red,
          `stroke="${yellow}" stroke-width="9"`,
        ),
        `<path id="arc" d="M200 216C380 166 700 166 880 216" fill="none"/><text font-size="74" font-weight="400" font-family="Noto Sans Bengali, Lohit Bengali" fill="#fff6c0" text-anchor="middle"><textPath href="#arc" startOffset="50%">মায়ের দোয়া</textPath></text>`,
        ...[150, 930].map(
          (x) =>
            group(
              times(8, (index) =>
                circle(
                  x + Math.cos(index * 0.785) * 27,
                  190 + Math.sin(index * 0.785) * 27,
                  16,
                  index % 2 ? pink : '#ffffff',
                ),
              ),
            ) + circle(x, 190, 16, yellow),
        ),
      ],
      `filter="${outline}"`,
    ),
    group(
      times(28, () => {
        // Scratches start 70 or more units from the edges and are much wider than tall, since the
        // vertical run is at most 14. Their tone is anywhere between the dark ground and white.
        const [x, y] = [random.between(70, 1010), random.between(70, 1010)]
        return stroke(
          `M${x} ${y}l${random.between(-60, 60)} ${random.between(-14, 14)}`,
          blend('#1a1228', '#ffffff', random.next()),
          random.between(0.8, 2),
          'opacity=".3"',
        )
      }),
    ),
    ...[
      [40, 40],
      [1040, 40],
      [40, 1040],
      [1040, 1040],
    ].map(([x, y]) =>
      circle(
        x as number,
        y as number,
        13,
        d.radial(
          [
            [0, '#ffffff'],
            [1, '#8a8f9a'],
          ],
          0.35,
          0.35,
          0.7,
        ),
      ),
    ),
    d.glow(260, 120, 700, '#ffffff', 0.3),
  )
  return d.finish(0.13, 0.34)
}
