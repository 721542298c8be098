/*
 * Returns people, vehicles, plants and scenery as strings of SVG markup, ready to be placed in a
 * picture. Most shapes are written around 0, 0 with y negative upwards, so the caller moves and
 * scales them; the wires, birds, skyline and garland take picture coordinates instead. Nothing
 * here keeps state, but helpers that are given a random source draw from the caller's, so the
 * number of draws they make affects what the caller gets next. Within a string, later parts cover
 * earlier ones.
 */
import { blend, circle, ellipse, group, path, type Random, rect, stroke, times } from './drawing'

/** Things that stand in more than one picture. Each is drawn around the point where it touches the ground. */

export type Clothes = { skin: string; top: string; bottom: string; hair: string }

const skins = ['#8d5a3b', '#a36a45', '#7a4a30', '#b67c54']
const fabrics = [
  '#d9473f',
  '#f2b134',
  '#2f8f83',
  '#3d5a98',
  '#e8e0cf',
  '#b5467a',
  '#5b8c3a',
  '#ef7d3b',
  '#6d4a8c',
]

/**
 * Top and bottom are picked separately and may come out the same colour. It uses three draws, and
 * the hair is fixed.
 */
export const clothes = (random: Random): Clothes => ({
  skin: random.pick(skins),
  top: random.pick(fabrics),
  bottom: random.pick(fabrics),
  hair: '#1d1716',
})

/** A walking person, 100 high. */
export const walker = (
  wears: Clothes,
  kind: 'saree' | 'panjabi' | 'shirt' | 'lungi' = 'shirt',
): string => {
  const { skin, top, bottom, hair } = wears
  // Shared by all four kinds of dress, so heads stay alike. Each branch adds it after the clothes,
  // which lets it cover the collar.
  const head =
    circle(0, -89, 8, skin) + path('M-9 -90C-9 -101 9 -101 9 -90C5 -95 -4 -95 -9 -90Z', hair)
  const shade = (colour: string) => blend(colour, '#1a1030', 0.28)
  // The saree has its own outline and returns early. The skirt comes first, then the cloth across
  // the body with its darker fold, and the arm over both.
  if (kind === 'saree')
    return group([
      stroke('M-4 -6L-5 0M5 -6L8 0', skin, 4),
      path('M-9 -78C-14 -50 -16 -20 -17 -4L16 -3C14 -26 12 -52 9 -78C4 -82 -4 -82 -9 -78Z', bottom),
      path('M9 -78C0 -60 -10 -44 -15 -24L-17 -4L-2 -4C2 -30 10 -50 9 -78Z', top),
      path('M-9 -78C-16 -66 -18 -50 -15 -36C-12 -48 -9 -62 -9 -78Z', shade(top)),
      stroke('M9 -75C15 -64 14 -54 11 -46', skin, 4),
      head,
      circle(-8, -92, 4.5, hair),
    ])
  // The long shirt ends at -24 instead of -42, and the trousers under it are darkened to set them
  // apart.
  const long = kind === 'panjabi'
  const legs = kind === 'lungi'
  // Legs are drawn before the shirt. They start at -44 and the short hem is at -42, so the small
  // overlap hides the joint.
  return group([
    legs
      ? path('M-9 -48L-12 -12L13 -12L9 -48Z', bottom) + stroke('M-7 -12L-8 0M7 -12L9 0', skin, 4.5)
      : stroke('M-3 -44L-9 -22L-10 -1M3 -44L8 -23L12 -1', long ? shade(bottom) : bottom, 7.5),
    path(
      `M-10 -78C-13 -62 -12 -50 -11 ${long ? -24 : -42}L11 ${long ? -24 : -42}C12 -52 13 -64 10 -78C4 -82 -4 -82 -10 -78Z`,
      top,
    ),
    stroke('M-9 -74C-15 -64 -15 -56 -12 -46', shade(top), 5),
    stroke('M9 -74C16 -66 16 -58 15 -48', top, 5),
    circle(-12, -45, 2.6, skin),
    circle(15, -46, 2.6, skin),
    head,
  ])
}

/**
 * Here 0, 0 is the hand on the stick and not the ground. Placed at 13, -48 on a walker, as the
 * street scene does, the canopy edge sits at -94 and the tip at -122, around and above the head.
 */
export const umbrella = (colour: string): string =>
  group([
    stroke('M0 0L0 -52C0 -52 0 2 4 4', '#3a2c2c', 2.2),
    path(
      'M-38 -46C-34 -76 34 -76 38 -46C30 -51 22 -51 13 -46C6 -51 -6 -51 -13 -46C-22 -51 -30 -51 -38 -46Z',
      colour,
    ),
    path(
      'M-38 -46C-34 -76 0 -70 0 -69C-10 -64 -13 -54 -13 -46C-22 -51 -30 -51 -38 -46Z',
      '#ffffff',
      'opacity=".18"',
    ),
    stroke('M0 -69L0 -74', '#3a2c2c', 2),
  ])

const spokes = (x: number, y: number, r: number, turn: number): string =>
  stroke(
    times(14, (index) => {
      // Angles are in radians. Fourteen spokes look the same again after a turn of 2π / 14, about
      // 0.45, so larger steps between two pictures may seem to stand still or run backwards.
      const angle = (index / 14) * Math.PI * 2 + turn
      return `M${x} ${y}L${(x + Math.cos(angle) * r).toFixed(1)} ${(y + Math.sin(angle) * r).toFixed(1)}`
    }).join(''),
    '#c9c4bb',
    0.8,
  )

/**
 * The 5 wide tyre reaches 2.5 beyond r. In the rickshaw a radius of 39 around -42 therefore comes
 * down to -0.5, just touching the ground. The turn shows in the spokes alone.
 */
const wheel = (x: number, y: number, r: number, turn: number): string =>
  circle(x, y, r, 'none', 'stroke="#221a1c" stroke-width="5"') +
  circle(x, y, r - 4, 'none', 'stroke="#c9c4bb" stroke-width="1.4"') +
  spokes(x, y, r - 4, turn) +
  circle(x, y, 4, '#b0392e')

/**
 * Colours are required, people are not: without a puller or riders the rickshaw is drawn empty.
 */
export type Rickshaw = {
  hood: string
  body: string
  trim: string
  puller?: Clothes
  riders?: Clothes[]
  hoodUp?: boolean
  /** How far the wheels have turned. */
  turn?: number
}

/** A rickshaw going right, 280 long and 190 high. */
export const rickshaw = ({
  hood,
  body,
  trim,
  puller,
  riders = [],
  hoodUp = true,
  turn = 0,
}: Rickshaw): string => {
  // Circles of radius 5 spaced 10 apart, so neighbours touch and form a fringe. From -112 the
  // first centres are -107 and -97.
  const scallops = (y: number, from: number, to: number, colour: string) =>
    times((to - from) / 10, (index) => circle(from + 5 + index * 10, y, 5, colour)).join('')
  // A seated figure whose x coordinates are all relative to x, while the heights are fixed to the
  // seat. The first rider sits at -34 and the next 22 further left, drawn over the first.
  const rider = (wears: Clothes, x: number) =>
    group([
      path(
        `M${x - 15} -80C${x - 17} -112 ${x - 9} -122 ${x} -122C${x + 10} -122 ${x + 16} -110 ${x + 15} -80Z`,
        wears.top,
      ),
      path(
        `M${x - 8} -88L${x + 26} -84L${x + 34} -58L${x + 24} -56L${x + 16} -72L${x - 8} -72Z`,
        wears.bottom,
      ),
      circle(x + 2, -131, 10, wears.skin),
      path(
        `M${x - 9} -130C${x - 11} -147 ${x + 12} -147 ${x + 12} -133C${x + 6} -139 ${x - 2} -138 ${x - 9} -130Z`,
        wears.hair,
      ),
    ])
  const hoodShape =
    'M-112 -84C-130 -152 -98 -188 -40 -186C-16 -185 -2 -178 6 -168L-10 -162C-42 -154 -56 -122 -58 -84Z'
  // The depth lies in the order: wheels, frame and body, the dark inside of the hood, the riders,
  // then the outer hood, which overlaps them so that they sit in it. The puller is last, over the
  // frame and handlebar. hoodUp is tested twice, for the inside and the outside, and both tests
  // must agree.
  return group([
    wheel(-70, -42, 39, turn),
    wheel(118, -42, 39, turn),
    stroke(
      'M-70 -42L28 -44M28 -44L58 -98M58 -98L104 -106M28 -44L96 -92M118 -42L102 -112L92 -124',
      '#2f6f6a',
      5,
    ),
    stroke('M92 -124L82 -122M102 -112L112 -120', '#d8d3ca', 3.5),
    path('M-118 -58L-114 -92L-32 -92L-22 -62L2 -58L2 -50L-112 -50Z', body),
    path('M-114 -92L-32 -92L-30 -84L-115 -84Z', trim),
    scallops(-53, -112, 2, trim),
    circle(-72, -71, 8, trim),
    ...times(6, (index) =>
      circle(-72 + Math.cos(index * 1.047) * 8, -71 + Math.sin(index * 1.047) * 8, 3.4, '#fff6e0'),
    ),
    hoodUp
      ? path('M-110 -88C-118 -150 -90 -180 -20 -176L-30 -88Z', '#2a1a2c')
      : path('M-112 -90C-114 -118 -108 -130 -98 -130L-84 -90Z', blend(trim, '#5a1a20', 0.4)),
    ...riders.map((wears, index) => rider(wears, -34 - index * 22)),
    hoodUp
      ? path(hoodShape, hood) +
        stroke(
          'M-104 -88C-116 -146 -86 -176 -36 -180M-84 -86C-94 -140 -66 -168 -16 -174M-70 -86C-74 -130 -50 -160 -6 -170',
          blend(hood, '#1a1030', 0.35),
          2,
        ) +
        times(7, (index) => circle(-101 + index * 3.4, -102 - index * 11, 3.2, trim)).join('') +
        stroke('M6 -168L-10 -162C-42 -154 -56 -122 -58 -84', trim, 4)
      : path('M-118 -92C-140 -104 -138 -132 -120 -138C-108 -128 -104 -110 -104 -92Z', hood) +
        stroke('M-112 -94C-130 -106 -130 -126 -118 -134', trim, 2.5),
    path('M40 -104L70 -108L66 -98L46 -98Z', '#3a2430'),
    puller
      ? group([
          stroke('M56 -106L76 -82L62 -56', blend(puller.bottom, '#1a1030', 0.3), 10),
          path('M44 -110C38 -132 50 -152 62 -158C74 -158 80 -146 78 -134L70 -106Z', puller.top),
          stroke('M56 -106L84 -88L78 -58', puller.bottom, 11),
          stroke('M78 -58L88 -52', puller.skin, 5),
          stroke('M72 -148L88 -132L104 -122', puller.skin, 6),
          circle(76, -168, 10.5, puller.skin),
          path('M65 -168C62 -184 86 -186 88 -172C80 -177 72 -176 65 -168Z', puller.hair),
        ])
      : '',
  ])
}

/** A wooden country boat, 320 long, its bow to the right. */
export const boat = (options: {
  /**
   * Only the wood is required. Sail, rower and roof each add nothing when left out, and the mast
   * comes with the sail.
   */
  wood: string
  roof?: string
  rower?: Clothes
  sail?: string
}): string => {
  const { wood, roof, rower, sail } = options
  const dark = blend(wood, '#140c18', 0.45)
  // The hull follows the sail, rower and roof so that it covers the roof's lower edge and the
  // middle of the oar. The oar runs down to 44, past the hull's bottom at 16, and so shows again
  // below it.
  return group([
    sail
      ? stroke('M10 -20L14 -190', dark, 5) +
        path('M16 -186C70 -176 92 -120 84 -52C60 -44 36 -44 18 -48C34 -90 34 -140 16 -186Z', sail) +
        path(
          'M16 -186C70 -176 92 -120 84 -52C76 -50 72 -49 66 -48C74 -110 58 -160 16 -186Z',
          '#1a1030',
          'opacity=".18"',
        )
      : '',
    rower
      ? group([
          stroke('M-118 -34L-122 -66M-108 -34L-106 -66', rower.skin, 6),
          path('M-126 -62L-100 -62L-98 -46L-128 -46Z', rower.bottom),
          path('M-125 -60C-128 -84 -122 -98 -112 -98C-102 -98 -98 -84 -102 -60Z', rower.top),
          stroke('M-106 -92L-90 -78M-120 -92L-94 -72', rower.skin, 5),
          circle(-110, -107, 8.5, rower.skin),
          path('M-119 -108C-119 -120 -101 -120 -101 -108Z', rower.hair),
          stroke('M-84 -106L-98 -60L-168 44', dark, 3.5),
        ])
      : '',
    roof
      ? path('M-70 -12C-74 -62 -44 -70 -8 -70C30 -70 56 -62 54 -10Z', roof) +
        stroke(
          times(
            8,
            (index) =>
              `M${-62 + index * 15} -14C${-66 + index * 15} -44 ${-54 + index * 14} -64 ${-48 + index * 13} -68`,
          ).join(''),
          blend(roof, '#1a1030', 0.35),
          2.2,
        ) +
        stroke(
          'M-68 -34C-30 -42 20 -42 54 -34M-60 -54C-30 -60 20 -60 46 -54',
          blend(roof, '#fff2cc', 0.3),
          1.6,
        ) +
        path('M54 -10C56 -40 50 -58 38 -66C44 -50 44 -30 42 -10Z', '#140c18', 'opacity=".55"')
      : '',
    path(
      'M-164 -46C-150 -34 -120 -18 -70 -14L80 -14C126 -20 150 -42 172 -66C164 -30 134 6 88 16L-84 16C-130 8 -154 -16 -164 -46Z',
      wood,
    ),
    path(
      'M-150 -24C-132 4 -108 12 -84 16L88 16C122 8 146 -14 160 -38C136 -8 104 0 74 2L-72 2C-110 0 -134 -10 -150 -24Z',
      dark,
    ),
    stroke(
      'M-160 -42C-146 -30 -120 -16 -70 -12L80 -12C126 -18 150 -40 170 -62',
      blend(wood, '#ffd9a0', 0.5),
      2.5,
    ),
  ])
}

/** A coconut palm, 300 high. */
export const palm = (random: Random, trunk: string, leaf: string): string => {
  // Moves the crown sideways while the foot stays at 0, 0; the trunk curves between them and
  // everything in the crown is measured from top.
  const lean = random.between(-50, 50)
  const top = [lean, -270] as const
  const fronds = times(13, (index) => {
    // Spreads 13 fronds over a little more than a half circle, from slightly below the horizon on
    // the right to slightly below it on the left. Index 6 gives -π / 2, straight up, before the
    // small random shift.
    const angle = -Math.PI * (-0.06 + (index / 12) * 1.12) + random.between(-0.08, 0.08)
    const reach = random.between(84, 116)
    // bend and tip are offsets from the crown. The control point is raised by 18 and the tip
    // lowered by 30, so a frond rises and then droops. Straight up with reach 100, the control
    // point is 93 above the crown and the tip only 20.
    const bend = [Math.cos(angle) * reach * 0.6, Math.sin(angle) * reach * 0.75 - 18] as const
    const tip = [Math.cos(angle) * reach, Math.sin(angle) * reach * 0.5 + 30] as const
    // A point on the quadratic curve at t, from 0 at the crown to 1 at the tip. It is the same
    // curve as the rib below; if one changes and not the other, the leaflets come off the rib.
    const along = (t: number, axis: 0 | 1) =>
      top[axis] + 2 * t * (1 - t) * bend[axis] + t * t * tip[axis]
    const colour = blend(leaf, index % 2 ? '#0e1a20' : '#ffe9a8', random.between(0.02, 0.2))
    const leaflets = times(15, (step) => {
      const t = 0.12 + step * 0.062
      // Leaflets are longest near the middle and short at the tip: about 17.6 at t 0.12, 26 at
      // 0.45 and 5.6 at 0.988, the last step.
      const long = 26 * Math.sin(Math.PI * (0.14 + t * 0.8))
      return `M${along(t, 0).toFixed(1)} ${along(t, 1).toFixed(1)}l${(Math.cos(angle) * 11).toFixed(1)} ${long.toFixed(1)}`
    })
    const rib = `M${top.join(' ')}Q${(top[0] + bend[0]).toFixed(1)} ${(top[1] + bend[1]).toFixed(1)} ${(top[0] + tip[0]).toFixed(1)} ${(top[1] + tip[1]).toFixed(1)}`
    return stroke(leaflets.join(''), colour, 3.4) + stroke(rib, colour, 3)
  })
  return group([
    stroke(`M0 0C${lean * 0.1} -90 ${lean * 0.7} -180 ${top.join(' ')}`, trunk, 9),
    ...fronds,
    circle(top[0] - 5, top[1] + 8, 6, blend(leaf, '#5a3a1a', 0.6)),
    circle(top[0] + 6, top[1] + 9, 6, blend(leaf, '#5a3a1a', 0.5)),
  ])
}

/** A round leafy tree, 200 high. */
export const tree = (random: Random, trunk: string, leaf: string): string =>
  group([
    stroke(`M0 0C-4 -30 4 -60 0 -100M0 -58L-26 -96M0 -66L24 -102`, trunk, 9),
    ...times(26, (index) => {
      const angle = random.between(0, Math.PI * 2)
      // The square root spreads the leaf clumps evenly over the disc; a plain draw would crowd
      // them in the middle.
      const out = Math.sqrt(random.next())
      const [x, y] = [Math.cos(angle) * out * 62, -134 + Math.sin(angle) * out * 46]
      // Treats the light as coming from the upper left: higher and further left gives more. At the
      // centre, 0, -134, it is 44 / 130 = 0.34; at -30, -170 it is 0.71.
      const light = (-y - 90 - x * 0.4) / 130
      // Above 0.5 the clump is mixed towards pale yellow, otherwise towards dark blue, and more so
      // the further it is from 0.5. A light of 0.34 darkens by about 0.09, plus up to 0.04 from
      // the index to break up even areas.
      return circle(
        x,
        y,
        random.between(16, 27),
        blend(
          leaf,
          light > 0.5 ? '#ffeaa0' : '#0b1d24',
          Math.abs(light - 0.5) * 0.55 + (index % 3) * 0.02,
        ),
      )
    }),
  ])

/** A banana plant, 170 high. */
export const bananaPlant = (random: Random, leaf: string): string =>
  group([
    path('M-8 0C-6 -40 -5 -70 -3 -90L5 -90C7 -60 8 -30 9 0Z', blend(leaf, '#c9b26a', 0.45)),
    ...times(8, (index) => {
      const side = index % 2 ? 1 : -1
      // The sign carries the side, so one path formula serves left and right leaves.
      const reach = random.between(50, 95) * side
      const height = -100 - random.between(10, 75)
      // Always at least 20 lower than the arch, since y grows downwards; this makes the leaf hang.
      // An arch at -140 with a draw of 40 puts the tip at -100.
      const drop = height + random.between(20, 60)
      const colour = blend(leaf, index % 3 ? '#0c2a1c' : '#f2f4a0', random.between(0.05, 0.25))
      return (
        path(
          `M0 -88C${reach * 0.2} ${height} ${reach * 0.6} ${height - 10} ${reach} ${drop}C${reach * 0.75} ${drop + 22} ${reach * 0.3} ${height + 44} 0 -88Z`,
          colour,
        ) +
        stroke(
          `M0 -88C${reach * 0.24} ${height + 14} ${reach * 0.6} ${height + 8} ${reach} ${drop}`,
          blend(colour, '#ffffe0', 0.4),
          1.4,
        )
      )
    }),
  ])

/** A cup of milk tea seen from the side, 70 high. */
export const cup = (china: string, rim = '#c9793c'): string =>
  group([
    ellipse(0, 1, 46, 8, blend(china, '#1a1030', 0.25)),
    ellipse(0, -2, 44, 7, china),
    path(
      'M30 -52C54 -54 54 -20 24 -20L26 -28C42 -28 42 -46 28 -44Z',
      blend(china, '#1a1030', 0.12),
    ),
    path('M-32 -62C-32 -20 -20 -4 0 -4C20 -4 32 -20 32 -62Z', china),
    path('M8 -4C24 -8 32 -24 32 -62L18 -62C20 -30 16 -12 8 -4Z', '#1a1030', 'opacity=".14"'),
    ellipse(0, -62, 32, 7.5, blend(china, '#ffffff', 0.4)),
    ellipse(0, -61, 28, 5.6, rim),
  ])

/** Rising steam over 0, 0. */
export const steam = (height: number, blur: string, colour = '#fff'): string =>
  group(
    times(3, (index) => {
      // Three strands, left, centre and right. For a height of 330 they stand at -42.9, 0 and
      // 42.9.
      const x = (index - 1) * height * 0.13
      const swing = height * 0.12
      // Each strand swings left and then right and ends over its own foot. They rise to 0.8, 0.9
      // and the full height, so the tops do not form a line. The blur is a ready filter reference
      // made by the caller.
      return stroke(
        `M${x} 0C${x - swing} ${-height * 0.3} ${x + swing} ${-height * 0.55} ${x} ${-height * (0.8 + index * 0.1)}`,
        colour,
        height * 0.05,
      )
    }),
    `filter="${blur}" opacity=".5"`,
  )

/** Electric wires with a little sag between two posts. */
export const wires = (
  random: Random,
  from: number,
  to: number,
  y: number,
  count: number,
  colour: string,
): string =>
  times(count, (index) => {
    // Wires start 9 apart and end 7 apart, and the far end varies more, so some may cross as real
    // ones do.
    const [start, end] = [
      y + index * 9 + random.between(-6, 6),
      y + index * 7 + random.between(-22, 22),
    ]
    // This is the control point and not the lowest point. The curve goes halfway towards it: with
    // both ends at 150 and a control point at 180 the wire hangs down to 165.
    const sag = Math.max(start, end) + random.between(14, 46)
    return stroke(
      `M${from} ${start}Q${(from + to) / 2} ${sag * 1.0} ${to} ${end}`,
      colour,
      random.between(1.4, 3),
    )
  }).join('')

/** Birds far away. */
export const birds = (
  random: Random,
  x: number,
  y: number,
  spread: number,
  count: number,
  colour: string,
): string =>
  times(count, () => {
    // The flock is flatter than it is wide: with x 420, y 170 and spread 150 the birds lie within
    // 270 to 570 across and 110 to 230 down.
    const [bx, by, s] = [
      x + random.between(-1, 1) * spread,
      y + random.between(-0.4, 0.4) * spread,
      random.between(5, 12),
    ]
    return stroke(
      `M${bx - s} ${by - s * 0.3}Q${bx - s * 0.4} ${by - s * 0.6} ${bx} ${by}Q${bx + s * 0.4} ${by - s * 0.6} ${bx + s} ${by - s * 0.3}`,
      colour,
      s * 0.2,
    )
  }).join('')

/** A row of houses against the sky, with lit windows when `light` is given. */
export const skyline = (
  random: Random,
  width: number,
  ground: number,
  heights: readonly [number, number],
  colour: string,
  light?: string,
): string => {
  const parts: string[] = []
  // The loop has no step of its own; x grows by the house width at the end. Starting at -20 and
  // running until width is passed leaves no gap at either edge.
  for (let x = -20; x < width; ) {
    const [w, h] = [random.between(46, 120), random.between(...heights)]
    const top = ground - h
    // One unit wider than the step and 4 deeper than the ground line, so neighbouring houses
    // overlap and no hairline of sky shows between them.
    parts.push(rect(x, top, w + 1, h + 4, colour))
    if (random.chance(0.5)) parts.push(rect(x + w * 0.2, top - 14, w * 0.3, 15, colour))
    if (random.chance(0.35))
      parts.push(
        stroke(
          `M${x + w * 0.7} ${top}L${x + w * 0.7} ${top - random.between(16, 40)}`,
          colour,
          2.5,
        ),
      )
    // A box on two legs. Its lower edge is 9 above the roof and the legs are 10 high, so they
    // reach into it.
    if (random.chance(0.3))
      parts.push(
        rect(x + w * 0.5, top - 22, 20, 13, colour),
        stroke(`M${x + w * 0.5 + 3} ${top}l0 -10M${x + w * 0.5 + 17} ${top}l0 -10`, colour, 2.5),
      )
    // The bounds keep the 8 by 10 windows inside the wall, at least 4 from its right edge. Each
    // possible window costs a draw whether it is lit or not, so passing light also changes the
    // houses that follow.
    if (light)
      for (let wy = top + 12; wy < ground - 12; wy += 19)
        for (let wx = x + 9; wx < x + w - 12; wx += 17)
          if (random.chance(0.36))
            parts.push(
              rect(wx, wy, 8, 10, light, `opacity="${random.between(0.35, 0.95).toFixed(2)}"`),
            )
    x += w
  }
  return parts.join('')
}

/** One thread of a flower garland from left to right. */
export const garland = (
  from: number,
  to: number,
  y: number,
  sag: number,
  colours: readonly string[],
): string =>
  times(Math.abs(to - from) / 13, (index) => {
    // Runs from 0 to just under 1, so no bead falls on to and a second thread can start there
    // without doubling one. A thread 130 long has 10 beads, the last at 0.9. The sine is 0 at the
    // start and gives the full sag at the middle. The list of colours must not be empty.
    const share = index / (Math.abs(to - from) / 13)
    return circle(
      from + (to - from) * share,
      y + Math.sin(share * Math.PI) * sag,
      8,
      colours[index % colours.length] as string,
    )
  }).join('')
