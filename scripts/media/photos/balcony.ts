/*
 * Paints a balcony garden from back to front: sky and houses, floor and ledge, railing, potted
 * plants, hanging baskets, and last the things in the foreground. Helpers return SVG strings or
 * lists of them, and d.add fixes their depth. The plants, houses and tiles share one random
 * source, so an extra draw early on changes the values that later shapes receive. The shadow
 * filter is made once and used by the railing, pots, baskets and watering can.
 */
import {
  blend,
  blob,
  circle,
  Drawing,
  ellipse,
  group,
  path,
  type Random,
  rect,
  stroke,
  times,
} from '../drawing'
import { skyline } from '../props'

/**
 * Scatters leaves to both sides of x but only upwards from y, so y is the foot of the foliage and
 * height its reach.
 */
const leafy = (
  random: Random,
  x: number,
  y: number,
  spread: number,
  height: number,
  count: number,
  greens: string[],
) =>
  times(count, () => {
    const [lx, ly] = [x + random.between(-1, 1) * spread, y - random.next() * height]
    // Squaring the draw keeps most leaves near their own green: a draw of 0.5 gives a blend of
    // 0.125, and the limit is 0.5.
    const colour = blend(random.pick(greens), '#f2f7a0', random.next() ** 2 * 0.5)
    return ellipse(
      lx,
      ly,
      random.between(12, 24),
      random.between(6, 11),
      colour,
      `transform="rotate(${random.between(-70, 70).toFixed(0)} ${lx.toFixed(0)} ${ly.toFixed(0)})"`,
    )
  })

/**
 * Three blobs on one centre, the widest first or it would hide the others. For r 30 the half
 * widths are 30, 21 and 12. The outer one is darkened a little, the inner two grow lighter.
 */
const marigold = (random: Random, x: number, y: number, r: number) => {
  const colour = random.pick(['#ff9a1f', '#ffb82e', '#ff7a1a'])
  return times(3, (ring) =>
    path(
      blob(random, x, y, r * (1 - ring * 0.3), r * (0.92 - ring * 0.28), 0.13, 14),
      blend(colour, ring ? '#fff0a0' : '#a03a0a', ring ? ring * 0.2 : 0.12),
    ),
  ).join('')
}

/** A balcony garden in Uttara in the late afternoon. */
export const balconyGarden = (): Drawing => {
  const d = new Drawing(1080, 1350, 101)
  const { random } = d
  const shadow = d.filter(
    '<feDropShadow dx="14" dy="16" stdDeviation="12" flood-color="#3a2014" flood-opacity=".42"/>',
  )
  const greens = ['#2f7a3c', '#4a9648', '#1f5f38', '#6aa84a']
  // Floor tiles are 128 wide on a step of 132, which leaves a joint of 4. Odd rows move left by
  // half a step, and nine columns still reach past the right edge: -66 + 8 * 132 + 128 is 1118.
  // The ledge comes last and covers the seam where the floor begins.
  d.add(
    d.fill(
      d.linear([
        [0, '#8fcbe0'],
        [0.4, '#e6efd2'],
        [0.62, '#ffe3a8'],
      ]),
    ),
    d.clouds([0, -60, 1080, 500], '#ffffff', {
      density: 0.55,
      stretch: 2.3,
      scale: 0.004,
      seed: 19,
    }),
    group(
      [
        group(skyline(random, 1080, 900, [170, 420], '#b7c3bb'), 'opacity=".8"'),
        skyline(random, 1080, 900, [90, 270], '#c99f86', '#fff0c4'),
      ],
      `filter="${d.blur(4)}"`,
    ),
    d.glow(260, 330, 620, '#fff0b8', 0.85),
    rect(
      0,
      900,
      1080,
      450,
      d.linear([
        [0, '#d98a5f'],
        [1, '#9a5238'],
      ]),
    ),
    ...times(7, (row) =>
      times(9, (column) =>
        rect(
          column * 132 - (row % 2) * 66,
          990 + row * 56,
          128,
          52,
          blend('#c9714a', random.chance(0.5) ? '#f2b080' : '#8a4030', random.between(0, 0.3)),
          'rx="2"',
        ),
      ).join(''),
    ),
    rect(
      0,
      880,
      1080,
      110,
      d.linear([
        [0, '#f7ead0'],
        [0.3, '#e0c79c'],
        [1, '#b08a62'],
      ]),
    ),
  )
  // Bars stand 60 apart and are 8 wide, so the gap after the first runs from 14 to 66. The curls
  // span exactly that, which is why 19 bars take 18 curls.
  const iron = '#26443f'
  d.add(
    group(
      [
        ...times(19, (index) => stroke(`M${index * 60 + 10} 560L${index * 60 + 10} 888`, iron, 8)),
        ...times(18, (index) =>
          stroke(
            `M${index * 60 + 14} 720C${index * 60 + 20} 680 ${index * 60 + 62} 680 ${index * 60 + 66} 720C${index * 60 + 62} 760 ${index * 60 + 20} 760 ${index * 60 + 14} 720`,
            iron,
            4.5,
          ),
        ),
        rect(-10, 546, 1100, 20, iron),
        rect(-10, 612, 1100, 8, iron),
        rect(-10, 866, 1100, 12, iron),
      ],
      `filter="${shadow}"`,
    ),
  )
  // Here y is the foot of the pot and the soil line lies h above it. The plant is drawn first, so
  // the pot and its rim hide the lower ends of the stems. For the pot at 930 with h 150, the rim
  // covers 764 to 796, and its stem starts at 790.
  const pot = (x: number, y: number, w: number, h: number, colour: string, plant: string[]) =>
    group(
      [
        ...plant,
        path(
          `M${x - w / 2} ${y - h}L${x + w / 2} ${y - h}L${x + w * 0.36} ${y}L${x - w * 0.36} ${y}Z`,
          d.linear(
            [
              [0, blend(colour, '#ffe6c0', 0.4)],
              [0.45, colour],
              [1, blend(colour, '#2a0f14', 0.45)],
            ],
            0,
          ),
        ),
        rect(
          x - w * 0.56,
          y - h - 16,
          w * 1.12,
          32,
          d.linear(
            [
              [0, blend(colour, '#fff0d4', 0.5)],
              [0.5, blend(colour, '#ffffff', 0.1)],
              [1, blend(colour, '#2a0f14', 0.4)],
            ],
            0,
          ),
          'rx="6"',
        ),
        stroke(
          `M${x - w * 0.42} ${y - h * 0.56}q${w * 0.1} 16 ${w * 0.21} 0t${w * 0.21} 0t${w * 0.21} 0t${w * 0.21} 0`,
          '#fff0d4',
          5,
          'opacity=".8"',
        ),
      ],
      `filter="${shadow}"`,
    )
  // Built before the leaves but handed to pot after them, so the fruit lies on top of the foliage.
  // About one in four stays green.
  const chillies = times(17, () => {
    const [x, y] = [214 + random.between(-100, 100), 800 - random.between(0, 230)]
    return (
      path(
        `M${x} ${y}c10 4 9 34 -3 52c-12 -14 -12 -44 3 -52Z`,
        random.chance(0.75) ? '#e02a24' : '#5fae3f',
      ) + stroke(`M${x} ${y}l3 -10`, '#2f6f34', 4)
    )
  })
  const roses = times(10, () => {
    const [x, y, r] = [
      868 + random.between(-105, 105),
      745 - random.between(0, 250),
      random.between(22, 36),
    ]
    const colour = random.pick(['#e8356a', '#ff7fa0', '#d01f4a'])
    // Four shrinking blobs, each moved slightly up and to the right, suggest folded petals. For r
    // 30 the radii are 30, 22.8, 15.6 and 8.4, and odd rings are the lighter ones.
    return times(4, (ring) =>
      path(
        blob(
          random,
          x + ring * 1.5,
          y - ring * 2,
          r * (1 - ring * 0.24),
          r * (1 - ring * 0.24),
          0.12,
          8,
        ),
        blend(colour, ring % 2 ? '#ffd0dc' : '#7a0f2a', ring % 2 ? 0.28 : 0.1),
      ),
    ).join('')
  })
  // Stems, leaves, then fruit or flowers: this order within a plant keeps the coloured parts in
  // view.
  d.add(
    pot(214, 930, 190, 150, '#c65a34', [
      stroke('M214 790L214 620M214 740L150 660M214 720L284 640', '#4a6a30', 10),
      ...leafy(random, 214, 770, 118, 270, 130, greens),
      ...chillies,
    ]),
    pot(868, 930, 200, 158, '#2f6f8f', [
      stroke('M868 780L868 560M868 720L800 610M868 700L940 590', '#5a5a30', 10),
      ...leafy(random, 868, 770, 120, 290, 130, greens),
      ...roses,
    ]),
    pot(540, 938, 250, 124, '#e0a13e', [
      ...leafy(random, 540, 826, 140, 90, 90, greens),
      ...times(19, () =>
        marigold(
          random,
          540 + random.between(-138, 138),
          800 - random.between(0, 92),
          random.between(22, 36),
        ),
      ),
    ]),
  )
  // The cords start at -20, above the picture, so the basket seems to hang from something out of
  // sight. The bowl is drawn last and covers the roots of the trailers.
  const hanging = (x: number, y: number, colour: string) =>
    group(
      [
        stroke(`M${x - 70} ${y}L${x} -20L${x + 70} ${y}M${x} -20L${x} ${y}`, '#8a6a4a', 4),
        ...times(26, () => {
          // At most 74 from the middle, inside the bowl's half width of 84, so no trailer starts
          // beside the bowl.
          const start = x + random.between(-74, 74)
          // Leaves follow 20 apart down the trailer: a length of 200 carries ten, placed 9 to the
          // left and right in turn.
          const long = random.between(70, 250)
          const swing = random.between(-30, 30)
          return (
            stroke(
              `M${start} ${y + 8}q${swing} ${long * 0.5} ${swing * 0.6} ${long}`,
              random.pick(greens),
              4,
            ) +
            times(long / 20, (index) =>
              ellipse(
                start + swing * (index / (long / 20)) * 0.8 + (index % 2 ? 9 : -9),
                y + 16 + index * 20,
                11,
                7,
                blend(random.pick(greens), '#eaf59a', random.between(0, 0.4)),
              ),
            ).join('')
          )
        }),
        path(
          `M${x - 84} ${y - 14}L${x + 84} ${y - 14}C${x + 78} ${y + 66} ${x - 78} ${y + 66} ${x - 84} ${y - 14}Z`,
          d.linear(
            [
              [0, blend(colour, '#ffffff', 0.4)],
              [1, blend(colour, '#2a0f14', 0.3)],
            ],
            0,
          ),
        ),
      ],
      `filter="${shadow}"`,
    )
  d.add(hanging(170, 210, '#e8e0cf'), hanging(520, 130, '#d9735a'), hanging(900, 230, '#e8e0cf'))
  // Comes after the baskets and the other pots, so these things stand nearest. The pale slanting
  // shape near the end lies over the whole scene, and its screen blend can only lighten what is
  // below.
  d.add(
    group(
      [
        path(
          'M430 1300L450 1130L640 1130L660 1300Z',
          d.linear(
            [
              [0, '#8fd0c8'],
              [0.5, '#3f9a92'],
              [1, '#1f5f5f'],
            ],
            0,
          ),
        ),
        path('M648 1180L780 1080L800 1096L660 1240Z', '#2f8a82'),
        ellipse(792, 1084, 34, 15, '#1f6f6a', 'transform="rotate(42 792 1084)"'),
        stroke('M452 1160C360 1130 350 1270 440 1280', '#2f8a82', 17),
        stroke('M470 1130C490 1050 600 1050 620 1130', '#2f8a82', 13),
        ellipse(545, 1130, 95, 16, '#1f5f5f'),
      ],
      `filter="${shadow}"`,
    ),
    pot(160, 1320, 210, 150, '#b8503a', [
      ...leafy(random, 160, 1180, 130, 150, 110, ['#3f8f6a', '#2f7a5c', '#5aae7a']),
    ]),
    pot(
      940,
      1330,
      220,
      160,
      '#d98a3f',
      times(15, (index) => {
        // Leaves go right and left in turn. They share a root at 1186, the lower edge of this
        // pot's rim (1330 - 160 + 16), so their ends stay hidden.
        const side = index % 2 ? 1 : -1
        const [x, top] = [940 + side * random.between(10, 120), 1180 - random.between(20, 190)]
        return path(
          `M940 1186C${940 + side * 24} ${top + 70} ${x} ${top + 20} ${x + side * 10} ${top}C${x + side * 34} ${top + 60} ${940 + side * 50} ${top + 130} 940 1186Z`,
          blend('#4f9a5c', index % 3 ? '#eaf7a8' : '#123f2c', random.between(0.1, 0.35)),
        )
      }),
    ),
    path(
      'M0 0L420 0L1080 1000L1080 1350L700 1350Z',
      '#fff0b0',
      'opacity=".14" style="mix-blend-mode:screen"',
    ),
    circle(742, 470, 0, 'none'),
  )
  return d.finish(0.14, 0.32)
}
