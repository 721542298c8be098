/*
 * Builds a still life at a window, in the order a viewer would look through it: the blurred city,
 * a pale veil for the glass, the drops, then the frame and sill, and on the sill the books, cup,
 * biscuits and plant. The frame is painted over the drops, so they may be scattered freely and
 * still seem to lie in the panes. One drop shadow filter is made once and shared by the things on
 * the sill. The books are stacked by a running height, which the open book on top uses afterwards.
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
import { cup, steam } from '../props'

/** Rain on the window, books, and tea that is still hot. */
export const rainyWindow = (isStage = false): Drawing => {
  const d = new Drawing(1080, 1350, 61, isStage)
  const { random } = d
  const lights = ['#ffb25c', '#ff7f5c', '#ffd98a', '#7fd0e0', '#f58ab0', '#9ad0a0']
  // Dark blocks are blurred by 12 and the lights by only 5, so the lights stay as separate discs.
  // They are blended as a screen, which brightens where they overlap. The last fill, at 0.13,
  // veils everything outside the glass but not the drops that follow.
  d.add(
    d.fill(
      d.linear([
        [0, '#1f3358'],
        [0.45, '#44618a'],
        [0.75, '#7a6f93'],
      ]),
    ),
    group(
      times(9, (index) =>
        rect(
          -40 + index * 136,
          random.between(360, 640),
          random.between(90, 150),
          700,
          blend('#1c2a4c', '#4a4f78', random.next()),
        ),
      ),
      `filter="${d.blur(12)}"`,
    ),
    group(
      times(90, () =>
        circle(
          random.between(60, 1020),
          random.between(330, 930),
          random.between(9, 40),
          random.pick(lights),
          `opacity="${random.between(0.25, 0.8).toFixed(2)}"`,
        ),
      ),
      `filter="${d.blur(5)}" style="mix-blend-mode:screen"`,
    ),
    d.fill('#a9c0dd', 'opacity=".13"'),
  )
  // Dark at the top and light at the bottom, the way a drop shows the view upside down, with a
  // small highlight at the upper left. Sizes are shares of r, so a drop of any radius keeps its
  // look.
  const drop = (x: number, y: number, r: number) =>
    group([
      ellipse(
        x,
        y,
        r,
        r * 1.25,
        d.linear([
          [0, '#16233f', 0.6],
          [0.6, '#7f9cc4', 0.35],
          [1, '#f2f8ff', 0.85],
        ]),
      ),
      ellipse(x - r * 0.3, y - r * 0.5, r * 0.22, r * 0.3, '#ffffff', 'opacity=".9"'),
    ])
  // The 26 running drops come first and the 330 resting ones over them. Cubing the draw makes
  // small drops the rule: 0.5 gives a radius of 3, and only a draw near 1 comes close to 13.5.
  d.add(
    ...times(26, () => {
      const [x, y, long] = [
        random.between(80, 1000),
        random.between(40, 700),
        random.between(90, 330),
      ]
      // The trail is a relative curve that ends up to 6 to the side of x, while the drop sits at x
      // itself. It is wide enough in most cases to hide that end.
      return (
        stroke(
          `M${x} ${y}q${random.between(-10, 10)} ${long / 2} ${random.between(-6, 6)} ${long}`,
          '#dfeaff',
          random.between(4, 9),
          'opacity=".17"',
        ) + drop(x, y + long, random.between(7, 12))
      )
    }),
    ...times(330, () =>
      drop(random.between(50, 1030), random.between(30, 950), 1.5 + random.next() ** 3 * 12),
    ),
  )
  const frame = '#efe2cc'
  // Bars first, then thin strips along their edges for shade and light. The sill starts at 968,
  // above the 980 where the upright strips end, so it covers their ends. The grain is clipped from
  // 998 down and leaves the bright front edge plain.
  d.add(
    rect(0, 0, 62, 1350, frame),
    rect(1018, 0, 62, 1350, frame),
    rect(0, 0, 1080, 44, frame),
    rect(522, 0, 36, 980, frame),
    rect(0, 356, 1080, 26, frame),
    rect(54, 0, 9, 980, '#9a8468'),
    rect(1018, 0, 7, 980, '#fff8ea'),
    rect(552, 0, 8, 980, '#9a8468'),
    rect(0, 376, 1080, 8, '#9a8468'),
    rect(
      0,
      968,
      1080,
      382,
      d.linear([
        [0, '#fff3dc'],
        [0.06, '#ecd3a8'],
        [0.08, '#b98856'],
        [1, '#6d4630'],
      ]),
    ),
    d.fill(
      '#000',
      `filter="${d.filter('<feTurbulence type="fractalNoise" baseFrequency=".004 .06" numOctaves="4" seed="5"/><feColorMatrix values="0 0 0 0 .2  0 0 0 0 .08  0 0 0 0 .03  2 0 0 0 -1"/>', 0)}" opacity=".3" clip-path="${d.clip(rect(0, 998, 1080, 352, '#000'))}"`,
    ),
  )
  const shadow = d.filter(
    '<feDropShadow dx="12" dy="16" stdDeviation="14" flood-color="#2a1020" flood-opacity=".55"/>',
  )
  // Title, colour, width, height and a shift to the right, listed from the bottom of the pile up.
  const books: [string, string, number, number, number][] = [
    ['ছাদের ওপর নদী', '#7a2f3f', 520, 74, 0],
    ['Small Rains', '#2f6f7a', 460, 56, 26],
    ['চায়ের দোকানের গল্প', '#d9932f', 500, 82, -14],
    ['Letters to Khulna', '#4a5a94', 430, 62, 34],
    ['মেঘের ডাকঘর', '#3f7f55', 474, 70, 6],
  ]
  // The level of the sill, where the cup stands as well.
  let y = 1262
  for (const [title, colour, width, height, shift] of books) {
    const x = 96 + shift
    // Taken off before drawing because a rectangle is placed by its top edge. The first book, 74
    // high, spans 1188 to 1262; after all five y is 918.
    y -= height
    d.add(
      group(
        [
          rect(
            x,
            y,
            width,
            height,
            d.linear([
              [0, blend(colour, '#ffffff', 0.28)],
              [0.2, colour],
              [1, blend(colour, '#12081c', 0.4)],
            ]),
            'rx="7"',
          ),
          rect(x + width - 16, y + 6, 16, height - 12, '#f7ecd2'),
          rect(x + 26, y, 7, height, '#f7dfa6', 'opacity=".8"'),
          rect(x + width - 56, y, 7, height, '#f7dfa6', 'opacity=".8"'),
          `<text x="${x + (width - 20) / 2}" y="${y + height * 0.66}" text-anchor="middle" font-size="${height * 0.47}" font-weight="600" font-family="Noto Sans Bengali, Lohit Bengali, Roboto" fill="#fff3d6">${title}</text>`,
        ],
        `filter="${shadow}"`,
      ),
    )
  }
  // y is now the top of the pile, so the open book rests there whatever the heights add up to. The
  // cup and its two painted stripes have separate coordinates and must be moved together.
  d.add(
    place(
      [
        path(
          'M-70 0C-40 -22 -6 -22 0 0C6 -22 40 -22 70 0L70 -10C40 -34 6 -32 0 -12C-6 -32 -40 -34 -70 -10Z',
          '#fffaf0',
        ),
        stroke('M-70 0C-40 -20 -6 -20 0 0C6 -20 40 -20 70 0', '#a8432f', 6),
      ],
      330,
      y,
      1.9,
    ),
    group(place(cup('#f4f7fb', '#b4692f'), 806, 1262, 2.5), `filter="${shadow}"`),
    stroke('M738 1188C772 1206 842 1206 874 1188', '#3f78b0', 7),
    stroke('M742 1170C776 1188 840 1188 872 1170', '#3f78b0', 3),
    group(
      [
        ellipse(650, 1300, 48, 14, '#c98a45'),
        ellipse(650, 1293, 48, 14, '#e8b06a'),
        ...times(7, (index) => circle(622 + index * 9, 1292 + (index % 2) * 4, 2.2, '#9a6230')),
      ],
      `filter="${shadow}"`,
    ),
  )
  d.add(
    ...times(15, (index) => {
      const side = index % 2 ? 1 : -1
      // Leaves take turns left and right, and their tips end between 700 and 950. They all start
      // at 978, 1110, inside the pot, which is painted next and hides the joint.
      const [x, top] = [978 + side * random.between(4, 70), 950 - random.between(0, 250)]
      return path(
        `M978 1110C${978 + side * 20} ${top + 90} ${x} ${top + 40} ${x + side * 8} ${top}C${x + side * 44} ${top + 60} ${978 + side * 46} ${top + 120} 978 1110Z`,
        blend('#2f7a4f', index % 3 ? '#d9ef9a' : '#0f3a2c', random.between(0.05, 0.3)),
      )
    }),
    group(
      path(
        'M904 1096L1050 1096L1030 1260L924 1260Z',
        d.linear(
          [
            [0, '#e89a6a'],
            [0.5, '#c0603a'],
            [1, '#7a3424'],
          ],
          0,
        ),
      ) + rect(896, 1080, 164, 30, '#dd8250', 'rx="5"'),
      `filter="${shadow}"`,
    ),
    d.glow(820, 1010, 420, '#ffd9a0', 0.34),
    d.glow(120, 1300, 520, '#ffb870', 0.3),
  )
  // 1104 is about the rim of the cup: 62 high at a scale of 2.5 reaches 155 above 1262. Moving the
  // cup means moving this too.
  d.act(place(steam(330, d.blur(11)), 806, 1104))
  return d.finish(0.14, 0.5)
}
