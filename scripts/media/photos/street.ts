/*
 * Builds a rainy street in one-point perspective. Houses are first made as plain data in street
 * units, then a projection turns their corners into pixels, so walls, signs and walkers agree on
 * one vanishing point. The same house painter runs twice, upright and upside down, to give the wet
 * ground its reflection. Everything is layered from far to near: sky, houses, ground, reflections,
 * signs, crowd, the large rickshaw and finally the rain.
 */
import {
  blend,
  circle,
  Drawing,
  ellipse,
  group,
  line,
  type Point,
  path,
  place,
  rect,
  stroke,
  times,
} from '../drawing'
import { clothes, rickshaw, umbrella, walker, wires } from '../props'

/**
 * Each text goes on a board 152 wide at font size 32 and nothing shrinks it to fit, so new entries
 * have to be short.
 */
const SIGNS = ['চা ঘর', 'ফার্মেসি', 'বই বিতান', 'মিষ্টি', 'টেইলার্স', 'সেলুন', 'হোটেল', 'স্টুডিও']
/**
 * Besides the signs, these colours tint the shop fronts, the light spots on the wet road and the
 * loose discs in the air.
 */
const NEON = ['#ffb347', '#ff6f61', '#5fe3c0', '#ffd966', '#7fb8ff', '#ff8ac0']

/** A street in Dhaka on a rainy evening. */
export const monsoonStreet = (isStage = false): Drawing => {
  const d = new Drawing(1080, 1350, 21, isStage)
  const { random } = d
  const horizon = 640
  // Projects street units to pixels: x is -1 and 1 at the house walls, y is the height above the
  // ground, z the distance. Dividing by z pulls points towards 540, 640, and z must not be 0. The
  // ground at x -1, z 1 lands on -80, 890. Height 1 is eye level and stays on the horizon at any
  // distance.
  const at = (x: number, y: number, z: number): Point => [
    540 + (x * 620) / z,
    horizon + ((1 - y) * 250) / z,
  ]
  d.add(
    d.fill(
      d.linear([
        [0, '#27335a'],
        [0.3, '#55628c'],
        [0.48, '#b98f9c'],
        [1, '#b98f9c'],
      ]),
    ),
    d.clouds([0, -80, 1080, 620], '#1d2647', {
      density: 0.62,
      stretch: 2.4,
      scale: 0.003,
      seed: 3,
    }),
    d.clouds([0, 60, 1080, 560], '#d9a3a5', { density: 0.4, stretch: 3.4, scale: 0.003, seed: 8 }),
    d.glow(540, horizon - 20, 360, '#ffc79a', 0.8),
  )

  type House = {
    side: -1 | 1
    near: number
    far: number
    floors: number
    paint: string
    sign: string
    neon: string
  }
  const houses: House[] = []
  for (const side of [-1, 1] as const)
    for (let near = 0.62; near < 9; ) {
      // The depth grows with the distance, so far houses do not shrink to slivers on screen. From
      // 0.62 with a factor of 1.25 the far end is 0.875.
      const far = near * random.between(1.25, 1.5) + 0.1
      houses.push({
        side,
        near,
        far,
        floors: random.whole(5, 8),
        paint: random.pick(['#6d5a72', '#7b5f68', '#4f5f7c', '#866a66', '#5b6c78', '#735b80']),
        sign: random.pick(SIGNS),
        neon: random.pick(NEON),
      })
      // The next house begins where this one ends, which leaves no gap in the row. This is also
      // the step that ends the loop, once near reaches 9.
      near = far
    }
  // Farthest first, so nearer houses paint over those behind them. The signs below rely on this
  // order too.
  houses.sort((one, other) => other.far - one.far)

  // With up at -1 the heights turn negative and the house hangs below its own foot line. At z 1
  // the ground is 890, height 2 is 390 and height -2 is 1390, both 500 away. Windows are drawn at
  // random in each call, so the reflection gets its own pattern of lights.
  const drawHouse = (house: House, up: 1 | -1): string => {
    const { side, near, far, floors, neon } = house
    // Distance fades the wall towards the colour of the evening air: near 2 mixes in 0.25, and
    // from near 6 on it stays at 0.75 so that some paint survives.
    const haze = Math.min(0.75, near / 8)
    const wall = blend(house.paint, '#b08a9b', haze)
    const floor = 1.15
    // A four-sided patch on the wall between two heights and two depths. A positive out moves it
    // off the wall towards the middle of the street, which is how ledges and awnings stand out.
    const quad = (y1: number, y2: number, z1: number, z2: number, out = 0) =>
      line(
        [
          at(side * (1 - out), y1 * up, z1),
          at(side * (1 - out), y2 * up, z1),
          at(side * (1 - out), y2 * up, z2),
          at(side * (1 - out), y1 * up, z2),
        ],
        true,
      )
    const parts = [path(quad(0, floors * floor, near, far), wall)]
    // The count follows the depth relative to the distance, not the depth alone, because that
    // ratio governs how wide the wall looks. From 2 to 2.8 it is 0.4 / 0.09, rounded to 4 columns.
    const columns = Math.max(2, Math.round((far - near) / near / 0.09))
    const depth = (share: number) => near + (far - near) * share
    // Starts at 1 because the ground floor is the shop, painted after this loop.
    for (let storey = 1; storey < floors; storey++) {
      parts.push(
        path(
          quad(storey * floor - 0.04, storey * floor + 0.05, near, far, 0.03),
          blend(wall, '#1a1430', 0.35),
        ),
      )
      for (let column = 0; column < columns; column++) {
        // The window takes the share from 0.22 to 0.78 of its column and leaves wall on both
        // sides. In a house from 2 to 2.8 with 4 columns, column 1 runs from depth 2.244 to 2.356.
        const [from, to] = [depth((column + 0.22) / columns), depth((column + 0.78) / columns)]
        const lit = random.chance(0.5)
        const glass = lit
          ? random.pick(['#ffd98c', '#ffc46b', '#ffe9b8', '#ffb36b'])
          : blend(wall, '#141a38', 0.55)
        parts.push(
          path(
            quad(storey * floor + 0.28, storey * floor + 0.92, from, to),
            glass,
            `opacity="${1 - haze * 0.4}"`,
          ),
        )
        if (random.chance(0.25))
          parts.push(
            path(
              quad(storey * floor + 0.08, storey * floor + 0.4, from, to, 0.07),
              blend(wall, '#10142c', 0.6),
            ),
          )
      }
    }
    // The same patch is painted twice, warm light first and then a thin coat of the neon colour,
    // so the shop glows in the tone of its sign.
    parts.push(
      path(quad(0.1, 0.95, depth(0.06), depth(0.94)), '#ffcf86'),
      path(quad(0.1, 0.95, depth(0.06), depth(0.94)), neon, 'opacity=".35"'),
    )
    parts.push(path(quad(0.94, 1.12, near, far, 0.12), blend(neon, '#2a1c38', 0.45)))
    return parts.join('')
  }
  const signs = (house: House): string => {
    const { side, near, far, sign, neon } = house
    const z = near + (far - near) * 0.35
    const [x, y] = at(side * 0.86, 2.5, z)
    // Shrinks with z as the projection does, so the board keeps its size relative to the house. At
    // z 2.1 it is 0.5, a board 76 pixels wide.
    const s = 1.05 / z
    const board = group([
      rect(-76, -27, 152, 54, '#1d1a33', 'rx="7"'),
      rect(-76, -27, 152, 54, 'none', `rx="7" stroke="${neon}" stroke-width="4"`),
      `<text y="12" text-anchor="middle" font-size="32" font-weight="700" font-family="Noto Sans Bengali, Lohit Bengali" fill="${neon}">${sign}</text>`,
    ])
    return d.glow(x, y, 150 * s, neon, 0.55) + place(board, x, y, s)
  }
  // Runs from z 0.35, which lands at about 1354 and so just below the picture, to z 30, about 8
  // pixels under the horizon.
  const street = line([at(-1, 0, 0.35), at(-1, 0, 30), at(1, 0, 30), at(1, 0, 0.35)], true)
  d.add(houses.map((house) => drawHouse(house, 1)))
  // The 218 carries on the foot line of the walls to the picture's edge: 540 * 250 / 620 is about
  // 218. If the numbers in the projection change, this one and its twin in the reflection's clip
  // must follow.
  d.add(
    path(`M0 1350L0 ${horizon + 218}L540 ${horizon}L1080 ${horizon + 218}L1080 1350Z`, '#39395e'),
  )
  d.add(
    path(
      street,
      d.linear([
        [0, '#c99c9a'],
        [0.12, '#6b5d82'],
        [1, '#23264a'],
      ]),
    ),
  )
  const ground = d.clip(path(street, '#000'))
  // The waver sits on the inner group and the clip on the outer one, so the distorted reflection
  // is cut off cleanly at the ground line. The light spots are clipped to the road alone.
  d.add(
    group(
      group(
        [...houses.map((house) => drawHouse(house, -1))],
        `filter="${d.waver(46, 0.008, 0.03)}" opacity=".55"`,
      ),
      `clip-path="${d.clip(path(`M0 1350L0 ${horizon + 218}L540 ${horizon}L1080 ${horizon + 218}L1080 1350Z`, '#000'))}"`,
    ),
    group(
      times(90, () => {
        // The power crowds the spots towards the horizon. A draw of 0.25 gives 0.125 * 660, so y
        // is 752.5; share is then 0.16 and the spot may lie up to 160 from the centre.
        const y = horizon + 30 + random.next() ** 1.5 * 660
        const share = (y - horizon) / 700
        const x = 540 + random.between(-1, 1) * (60 + share * 620)
        return ellipse(
          x,
          y,
          10 + share * random.between(14, 46),
          2 + share * random.between(4, 16),
          random.pick(NEON),
          `opacity="${random.between(0.1, 0.42).toFixed(2)}"`,
        )
      }),
      `clip-path="${ground}" filter="${d.blur(5, 9)}" style="mix-blend-mode:screen"`,
    ),
  )
  // Skips the four farthest houses, which the sort put first.
  d.add(houses.slice(4).map(signs))
  d.add(
    wires(random, -20, 1100, 150, 5, '#151831'),
    wires(random, -20, 720, 260, 4, '#1b1e3a'),
    stroke('M930 1010L930 90M870 150L990 150M880 190L980 190', '#161930', 9),
  )

  const crowd = times(13, () => ({ x: random.between(-0.8, 0.8), z: random.between(2.2, 7) })).sort(
    (one, other) => other.z - one.z,
  )
  d.add(
    crowd.map(({ x, z }) => {
      // The feet are projected at height 0 and the figure is sized by 1 / z, so it stands on the
      // road. At z 3.5 the scale is 0.5 and the 100 high walker becomes 50 pixels tall.
      const [px, py] = at(x, 0, z)
      const scale = 1.75 / z
      const wears = clothes(random)
      const figure = walker(wears, random.pick(['saree', 'shirt', 'panjabi'] as const))
      const canopy = place(
        umbrella(random.pick(['#c8404a', '#20304f', '#e2a93b', '#2f7f78', '#7a4a86'])),
        13,
        -48,
      )
      return place(
        [ellipse(0, 2, 24, 4, '#12142c', 'opacity=".5"'), figure, canopy],
        px,
        py,
        scale,
        0,
        `opacity="${Math.max(0.6, 1.15 - z * 0.08)}"`,
      )
    }),
  )
  const main = rickshaw({
    hood: '#c2354a',
    body: '#20786f',
    trim: '#ffc13d',
    puller: { skin: '#7a4a30', top: '#e8e0cf', bottom: '#44608c', hair: '#17131a' },
    riders: [{ skin: '#b67c54', top: '#f08a4b', bottom: '#7b3f78', hair: '#1d1716' }],
  })
  // The flip maps y to 2262 - y, so the mirror line is 1131, just under the wheels at 1128. The
  // reflection and the dark ellipse come before the upright copy so that it covers them.
  d.act(
    group(
      place(main, 520, 1128, 1.75),
      `transform="translate(0 2262) scale(1 -1)" filter="${d.waver(34, 0.01, 0.05)}" opacity=".5"`,
    ),
    ellipse(540, 1130, 250, 16, '#0e1028', 'opacity=".6"'),
    place(main, 520, 1128, 1.75),
    d.glow(790, 1000, 150, '#ffdc9a', 0.6),
    place(
      [
        walker({ skin: '#a36a45', top: '#f2b134', bottom: '#b5315a', hair: '#1d1716' }, 'saree'),
        place(umbrella('#2d5f9a'), 13, -48),
      ],
      170,
      1270,
      3.2,
    ),
  )
  d.act(
    group(
      times(420, () => {
        const [x, y, long] = [
          random.between(-60, 1100),
          random.between(-60, 1350),
          random.between(22, 78),
        ]
        // All streaks share one slant, 0.16 to the left for each unit down: a length of 50 moves 8
        // left. Only length, width and opacity vary.
        return stroke(
          `M${x.toFixed(0)} ${y.toFixed(0)}l${(-long * 0.16).toFixed(1)} ${long.toFixed(0)}`,
          '#dfe8ff',
          random.between(0.8, 2.2),
          `opacity="${random.between(0.14, 0.5).toFixed(2)}"`,
        )
      }),
    ),
    ...times(60, () => {
      const y = random.between(980, 1340)
      return ellipse(
        random.between(0, 1080),
        y,
        random.between(8, 22),
        random.between(2, 5),
        'none',
        `stroke="#cfd8ff" stroke-width="1.5" opacity="${random.between(0.2, 0.5).toFixed(2)}"`,
      )
    }),
    ...times(16, () =>
      circle(
        random.between(0, 1080),
        random.between(500, 900),
        random.between(8, 26),
        random.pick(NEON),
        `opacity="${random.between(0.06, 0.2).toFixed(2)}"`,
      ),
    ),
  )
  return d.finish()
}
