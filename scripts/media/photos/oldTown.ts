/*
 * Paints a three-storey street front as SVG markup on a 1080 by 1440 Drawing, with shops and
 * street figures at its foot. Windows and balconies are built around their own origin and moved
 * with place, while washing and pots take picture coordinates directly. Shapes go to d.add from
 * back to front: walls, windows, residents, balconies, pots and washing, then shops, wires, light
 * and the street. Washing, pots, shop goods, wires and the banana plant draw on one random source,
 * so the order of those calls decides which values each receives.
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
import { bananaPlant, rickshaw, walker, wires } from '../props'

/**
 * Shared by the washing lines and the goods on the shop shelves, so a change here recolours both.
 */
const FABRICS = [
  '#d9473f',
  '#f2b134',
  '#2f8f83',
  '#3d5a98',
  '#f4efe2',
  '#b5467a',
  '#ef7d3b',
  '#6d9c4a',
]

/** A house front in Old Dhaka: shutters, iron balconies and the washing of five families. */
export const oldTown = (): Drawing => {
  const d = new Drawing(1080, 1440, 51)
  const { random } = d
  const plaster = d.rough(3.2, 0.025)
  // The wider, blurrier shadow suits things that stand well off the wall, the balcony slabs and
  // shop signs. The tighter one below serves window frames, ironwork and washing. Both fall down
  // and to the right, which agrees with the pale wedge of light laid over the top left corner
  // later.
  const soft = d.filter(
    '<feDropShadow dx="14" dy="20" stdDeviation="10" flood-color="#3a1a30" flood-opacity=".45"/>',
  )
  const thin = d.filter(
    '<feDropShadow dx="7" dy="10" stdDeviation="4" flood-color="#3a1a30" flood-opacity=".45"/>',
  )
  // The fronts must meet edge to edge and fill the width: 310, then 310 + 470 = 780, then 780 +
  // 300 = 1080. Window and balcony positions further down are separate numbers, so they have to be
  // moved by hand if a wall changes.
  const walls = [
    { x: 0, width: 310, paint: '#d9826a' },
    { x: 310, width: 470, paint: '#eec27a' },
    { x: 780, width: 300, paint: '#6fa8a0' },
  ]
  // The dark joints come from slice(1), which skips the first wall, so strips are centred on x =
  // 310 and x = 780 and none appears at the picture's left edge.
  d.add(
    group(
      walls.map(({ x, width, paint }) =>
        rect(
          x,
          0,
          width,
          1440,
          d.linear([
            [0, blend(paint, '#fff3c9', 0.25)],
            [0.7, paint],
            [1, blend(paint, '#4a2a4a', 0.4)],
          ]),
        ),
      ),
      `filter="${plaster}"`,
    ),
    d.clouds([0, 0, 1080, 1440], '#6a3f3a', {
      density: 0.3,
      stretch: 0.4,
      scale: 0.012,
      seed: 6,
      soft: 2.2,
    }),
    ...walls.slice(1).map(({ x }) => rect(x - 5, 0, 10, 1440, '#4a2a3a', 'opacity=".4"')),
  )

  // Builds one window with its origin at the middle of the sill, so everything above the sill has
  // a negative y. Sizes are fractions of w and h, which lets one recipe serve both window widths.
  const opening = (w: number, h: number, wood: string, isOpen: boolean) => {
    // The sides rise straight to 0.72 of h, where the curve starts. Its control points sit at 1.06
    // h but the curve stops short of them: 0.25 * 0.72 + 0.75 * 1.06 = 0.975, so a 214 high window
    // peaks near 209.
    const arch = `M${-w / 2} 0L${-w / 2} ${-h * 0.72}C${-w / 2} ${-h * 1.06} ${w / 2} ${-h * 1.06} ${w / 2} ${-h * 0.72}L${w / 2} 0Z`
    const fan = times(5, (index) => {
      // Angles run from PI to 2 PI, where the sine is negative, so the five panes open upwards
      // from the spring line. Pane 0 covers 180 to 216 degrees. The fan rises 0.2 h above 0.72 h,
      // staying under the crown of the arch.
      const [from, to] = [Math.PI * (1 + index / 5), Math.PI * (1 + (index + 1) / 5)]
      const at = (angle: number) =>
        `${(Math.cos(angle) * w * 0.44).toFixed(1)} ${(-h * 0.72 + Math.sin(angle) * h * 0.2).toFixed(1)}`
      return path(
        `M0 ${-h * 0.72}L${at(from)}L${at(to)}Z`,
        ['#e0483e', '#f2b134', '#3f8fc0', '#4f9a5c', '#b5467a'][index] as string,
        'opacity=".85"',
      )
    })
    // A shutter leaf starting at the given x. Its 11 slats repeat every 0.06 h, a light strip of
    // 0.036 h over a dark edge of 0.012 h; the last one ends at -0.032 h, still inside the leaf,
    // which ends at -0.01 h.
    const leaf = (x: number) =>
      rect(x, -h * 0.7, w * 0.44, h * 0.69, wood) +
      times(
        11,
        (index) =>
          rect(
            x + 5,
            -h * 0.68 + index * h * 0.06,
            w * 0.44 - 10,
            h * 0.036,
            blend(wood, '#ffffff', 0.22),
          ) +
          rect(
            x + 5,
            -h * 0.68 + index * h * 0.06 + h * 0.036,
            w * 0.44 - 10,
            h * 0.012,
            blend(wood, '#000000', 0.45),
          ),
      ).join('')
    // Closed leaves run from -0.46 w to -0.02 w and from 0.02 w to 0.46 w, leaving a thin dark gap
    // between them. Open leaves are squeezed to half width by rewriting the text scale(1 1) in the
    // result of place. That needs place to print exactly those characters, because replace returns
    // the string unchanged when nothing matches.
    return [
      path(
        `M${-w / 2 - 13} 8L${-w / 2 - 13} ${-h * 0.74}C${-w / 2 - 13} ${-h * 1.14} ${w / 2 + 13} ${-h * 1.14} ${w / 2 + 13} ${-h * 0.74}L${w / 2 + 13} 8Z`,
        '#fbeed3',
        `filter="${thin}"`,
      ),
      path(arch, isOpen ? '#3a2238' : '#2a1a2c'),
      isOpen
        ? path(
            arch,
            d.radial(
              [
                [0, '#ffcf7a', 0.9],
                [1, '#a8532f', 0.25],
              ],
              0.5,
              0.6,
              0.6,
            ),
          )
        : '',
      ...fan,
      isOpen
        ? place(leaf(-w * 0.44), -w * 0.5 - 2, 0, 1, 0, 'style="transform-box:fill-box"').replace(
            'scale(1 1)',
            'scale(.5 1)',
          ) + place(leaf(0), w * 0.5 + 2, 0).replace('scale(1 1)', 'scale(.5 1)')
        : leaf(-w * 0.46) + leaf(w * 0.02),
    ].join('')
  }
  // Draws a balcony with y = 0 at the top of its slab: railings go up to -76, the slab down to 22
  // and the brackets to 48. Passing the same y as the window sill therefore lines the two up.
  const balcony = (w: number, iron: string) => {
    // Bars stand 17 apart, the first 9 in from the left end. Widths are not multiples of 17 (214 /
    // 17 is about 12.6), so the number of bars rests on how times treats a fraction.
    const bars = times(w / 17, (index) => {
      const x = -w / 2 + 9 + index * 17
      return `M${x} -74L${x} -4M${x - 6} -40a6 6 0 1 0 12 0a6 6 0 1 0 -12 0`
    }).join('')
    return [
      path(
        `M${-w / 2 - 14} 0L${w / 2 + 14} 0L${w / 2 + 4} 22L${-w / 2 - 4} 22Z`,
        '#f7e2bb',
        `filter="${soft}"`,
      ),
      path(`M${-w / 2 + 10} 22l26 0l-26 26ZM${w / 2 - 10} 22l-26 0l26 26Z`, '#c9975c'),
      group(
        stroke(bars, iron, 3.4) +
          stroke(
            `M${-w / 2 - 6} -76L${w / 2 + 6} -76M${-w / 2 - 6} -4L${w / 2 + 6} -4M${-w / 2 - 6} -56L${w / 2 + 6} -56`,
            iron,
            6,
          ),
        `filter="${thin}"`,
      ),
    ].join('')
  }
  // Hangs garments between two x positions, spaced 62 apart. The widest is 52, so at least 10
  // units of bare line show between neighbours at the top, though the hems may swing closer.
  const washing = (from: number, to: number, y: number) => {
    const items = times((to - from) / 62, (index) => {
      const [x, w, h] = [from + 10 + index * 62, random.between(36, 52), random.between(60, 112)]
      const colour = random.pick(FABRICS)
      // One sway value moves both bottom corners, the crease and the hem border, so the garment
      // leans as a single piece. Separate draws would pull the border off the cloth.
      const sway = random.between(-7, 7)
      const cloth = `M${x} ${y + 3}L${x + w} ${y + 3}C${x + w + sway} ${y + h * 0.5} ${x + w - 4} ${y + h * 0.8} ${x + w + sway} ${y + h}Q${x + w / 2} ${y + h + 8} ${x + sway} ${y + h - 3}C${x - 4} ${y + h * 0.7} ${x + 5} ${y + h * 0.4} ${x} ${y + 3}Z`
      const border = stroke(
        `M${x + sway + 2} ${y + h - 14}Q${x + w / 2} ${y + h - 4} ${x + w + sway - 2} ${y + h - 12}`,
        blend(colour, '#fff3c9', 0.6),
        5,
      )
      return (
        path(cloth, colour) +
        path(
          `M${x + w * 0.55} ${y + 3}L${x + w * 0.8} ${y + 3}L${x + w * 0.72 + sway} ${y + h}L${x + w * 0.5 + sway} ${y + h}Z`,
          '#000',
          'opacity=".12"',
        ) +
        border
      )
    })
    // The line comes before the garments so that they cover it. Its curve dips to y + 4 in the
    // middle, close to the y + 3 where the cloth tops hang.
    return group(
      [
        stroke(
          `M${from - 14} ${y - 4}Q${(from + to) / 2} ${y + 12} ${to + 14} ${y - 4}`,
          '#f4efe2',
          2.6,
        ),
        ...items,
      ],
      `filter="${thin}"`,
    )
  }
  const pots = (from: number, to: number, y: number) =>
    times((to - from) / 40, (index) => {
      const x = from + 18 + index * 40
      const green = random.pick(['#3f8a45', '#5aa04a', '#2f7a4c'])
      // Leaves are turned about the middle of the plant rather than their own centres, which
      // swings them round into a loose bush.
      const leaves = times(11, () =>
        ellipse(
          x + random.between(-18, 18),
          y - 30 - random.between(0, 34),
          9,
          5,
          blend(green, '#eaf59a', random.between(0, 0.35)),
          `transform="rotate(${random.between(-60, 60).toFixed(0)} ${x} ${y - 40})"`,
        ),
      )
      const blooms = random.chance(0.6)
        ? times(4, () =>
            circle(
              x + random.between(-15, 15),
              y - 40 - random.between(0, 22),
              5,
              random.pick(['#ff5d7a', '#ffb02e', '#ffffff']),
            ),
          )
        : []
      // The pot comes last so it hides the lowest foliage, and its rim overlaps the body by 3
      // units to leave no seam.
      return [
        ...leaves,
        ...blooms,
        path(`M${x - 14} ${y - 26}L${x + 14} ${y - 26}L${x + 10} ${y}L${x - 10} ${y}Z`, '#c0603a'),
        rect(x - 16, y - 30, 32, 7, '#d97a4c'),
      ].join('')
    }).join('')

  // These are the sill heights, top row first. Residents, balconies and pots repeat the same
  // numbers below and must change with them.
  const storeys = [330, 650, 970]
  const woods = ['#2f7a5c', '#2f5f8f', '#8a3f3a', '#3f7f78', '#a86a2c']
  for (const [row, floor] of storeys.entries()) {
    for (const [column, x] of [155, 430, 660, 930].entries()) {
      const w = column === 0 || column === 3 ? 128 : 118
      // Fixed arithmetic scatters the open windows without using a random draw. Row 0 gives 0, 2,
      // 4, 1, opening columns 0 and 3; row 1 gives 3, 0, 2, 4, opening column 1; row 2 gives 1, 3,
      // 0, 2, opening columns 0 and 2.
      const isOpen = (row * 3 + column * 2) % 5 < 2
      d.add(
        place(
          opening(w, 214, woods[(row + column * 2) % woods.length] as string, isOpen),
          x,
          floor,
        ),
      )
    }
    d.add(
      rect(0, floor + 60, 1080, 12, '#fff0d0', 'opacity=".55"'),
      rect(0, floor + 72, 1080, 7, '#4a2a3a', 'opacity=".35"'),
    )
  }
  const neighbour = (x: number, y: number, top: string, saree: string) =>
    place(walker({ skin: '#a36a45', top, bottom: saree, hair: '#1d1716' }, 'saree'), x, y, 1.5)
  // Residents are added before the balconies so the railings pass in front of their legs. The 398
  // wide balcony centred on 545 spans 346 to 744, enough to reach under both middle windows.
  d.add(
    neighbour(470, 650, '#f2b134', '#c2355a'),
    neighbour(905, 970, '#e8e0cf', '#2f7f9a'),
    place(
      walker({ skin: '#8d5a3b', top: '#f4efe2', bottom: '#44608c', hair: '#d9d3cb' }, 'panjabi'),
      130,
      330,
      1.5,
    ),
    place(balcony(214, '#26303f'), 155, 330),
    place(balcony(398, '#26303f'), 545, 650),
    place(balcony(214, '#1f3a36'), 930, 330),
    place(balcony(214, '#3a2430'), 155, 970),
    place(balcony(214, '#26303f'), 930, 970),
    pots(360, 730, 650),
    pots(60, 150, 970),
    washing(330, 760, 372),
    washing(800, 1040, 404),
    washing(60, 270, 716),
    washing(350, 610, 724),
  )
  // The pavement covers the shop fronts from y = 1376. Light and shade wedges follow the wires but
  // precede the rickshaw, plant and walker, so these keep their full colours.
  d.add(
    rect(0, 1100, 1080, 340, '#2f2238'),
    ...[
      [20, 300, 'আলম টি স্টোর', '#c2354a'],
      [330, 430, 'মা-মণি বস্ত্রালয়', '#23685f'],
      [790, 280, 'বাকরখানি', '#d98a1f'],
    ].map(([x, w, name, colour]) => {
      // The rows mix numbers and strings, so their entries are typed as a union and need casts. A
      // new row must keep the order left, width, name, colour.
      const [left, wide] = [x as number, w as number]
      return group([
        rect(
          left,
          1128,
          wide,
          280,
          d.linear([
            [0, '#ffd88f'],
            [0.5, '#f2a35a'],
            [1, '#8a4a3a'],
          ]),
        ),
        ...times(
          3,
          (shelf) =>
            rect(left, 1206 + shelf * 54, wide, 7, '#6a3a2c') +
            times(wide / 24, (index) =>
              rect(
                left + 6 + index * 24,
                1206 + shelf * 54 - random.between(20, 36),
                17,
                36,
                random.pick(FABRICS),
                'opacity=".9"',
              ),
            ).join(''),
        ),
        rect(left, 1070, wide, 70, colour as string, `filter="${soft}"`),
        rect(left + 6, 1076, wide - 12, 58, 'none', 'stroke="#fff0c9" stroke-width="2.5"'),
        `<text x="${left + wide / 2}" y="1119" text-anchor="middle" font-size="39" font-weight="700" font-family="Noto Sans Bengali, Lohit Bengali" fill="#fff6dd">${name}</text>`,
      ])
    }),
    rect(
      0,
      1376,
      1080,
      64,
      d.linear([
        [0, '#8a7f86'],
        [1, '#5a4f60'],
      ]),
    ),
    wires(random, -20, 1100, 470, 7, '#1f1a2c'),
    wires(random, -20, 1100, 804, 6, '#1f1a2c'),
    path('M0 0L620 0L0 900Z', '#ffe6a0', 'opacity=".2" style="mix-blend-mode:screen"'),
    path(
      'M1080 240L1080 1440L260 1440Z',
      '#3a1f55',
      'opacity=".2" style="mix-blend-mode:multiply"',
    ),
    ellipse(540, 1412, 250, 13, '#1a1226', 'opacity=".5"'),
    place(
      rickshaw({
        hood: '#2f6fb0',
        body: '#c2354a',
        trim: '#ffd24a',
        hoodUp: false,
        riders: [{ skin: '#a36a45', top: '#f4efe2', bottom: '#3f8f7a', hair: '#1d1716' }],
        puller: { skin: '#7a4a30', top: '#e0a13e', bottom: '#3a4f7a', hair: '#17131a' },
      }),
      520,
      1412,
      1.5,
    ),
    place(bananaPlant(random, '#4f9a45'), 1040, 1420, 1.3),
    place(
      walker({ skin: '#8d5a3b', top: '#f4efe2', bottom: '#8a3f5a', hair: '#17131a' }, 'lungi'),
      150,
      1418,
      2.1,
    ),
  )
  return d.finish(0.16, 0.42)
}
