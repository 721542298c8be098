/*
 * Builds a street cricket scene from SVG fragments painted from back to front, since later shapes
 * cover earlier ones. A pose gives joint positions, player turns it and a set of colours into a
 * figure, and cricket sets each figure down with a position and a scale. Scenery goes to add,
 * while players, ball, dust and the last glow go to act, and finish closes the drawing. Random
 * values come from the one source held by the Drawing, so adding or moving a draw changes what
 * later calls receive.
 */
import {
  blend,
  circle,
  Drawing,
  ellipse,
  group,
  type Point,
  path,
  place,
  rect,
  stroke,
  times,
} from '../drawing'
import { birds, skyline, tree } from '../props'

type Player = { shirt: string; trousers: string; skin?: string; cap?: string }
/**
 * Points are relative to a spot on the ground at 0, with y negative upwards, so a head at -150 is
 * 150 units above it. Each arm or leg is a pair of middle joint and end, and each list needs the
 * far limb first and the near one second.
 */
export type Pose = {
  head: Point
  neck: Point
  hip: Point
  arms: readonly [Point, Point][]
  legs: readonly [Point, Point][]
}

const join = (...points: Point[]) => `M${points.map(([x, y]) => `${x} ${y}`).join('L')}`

/** A moving body from its joints; the last arm and leg are the near ones. */
export const player = (pose: Pose, { shirt, trousers, skin = '#8d5a3b', cap }: Player): string => {
  const { head, neck, hip, arms, legs } = pose
  const far = (colour: string) => blend(colour, '#1a1030', 0.3)
  const limb = (
    [joint, end]: readonly [Point, Point],
    from: Point,
    colour: string,
    bare: string,
    width: number,
  ) => {
    // The coloured sleeve stops halfway along the outer segment, and the narrower bare line
    // underneath shows from there to the hand. A joint at [28, -102] and an end at [56, -126] put
    // the cuff at [42, -114]. Legs pass the trouser colour for both lines, so they just get
    // thinner.
    const [mx, my] = [(joint[0] + end[0]) / 2, (joint[1] + end[1]) / 2] as const
    return (
      stroke(join(from, joint, end), bare, width * 0.78) +
      stroke(join(from, joint, [mx, my]), colour, width)
    )
  }
  // The type allows lists of any length, so the casts promise two limbs. With fewer, limb fails
  // when it unpacks the undefined pair; extra ones are ignored.
  const [farLeg, nearLeg] = legs as readonly [[Point, Point], [Point, Point]]
  const [farArm, nearArm] = arms as readonly [[Point, Point], [Point, Point]]
  const shoe = ([, end]: readonly [Point, Point]) =>
    ellipse(end[0] + 5, end[1] + 1, 12, 5.5, '#f4efe2')
  // This order is the depth of the body: far limbs, torso, near leg, head, and the near arm last
  // so that it passes in front of the chest.
  return group([
    limb(farArm, neck, far(shirt), far(skin), 12),
    limb(farLeg, hip, far(trousers), far(trousers), 17),
    shoe(farLeg),
    stroke(join(neck, hip), shirt, 31),
    circle(hip[0], hip[1], 14, trousers),
    limb(nearLeg, hip, trousers, trousers, 18),
    shoe(nearLeg),
    stroke(join(neck, [(neck[0] + head[0]) / 2, (neck[1] + head[1]) / 2]), skin, 11),
    circle(head[0], head[1], 14, skin),
    path(
      `M${head[0] - 14.5} ${head[1] - 1}C${head[0] - 16} ${head[1] - 22} ${head[0] + 15} ${head[1] - 22} ${head[0] + 14.5} ${head[1] - 3}C${head[0] + 6} ${head[1] - 8} ${head[0] - 6} ${head[1] - 8} ${head[0] - 14.5} ${head[1] - 1}Z`,
      cap ?? '#17131a',
    ),
    cap ? stroke(`M${head[0] + 12} ${head[1] - 5}l13 3`, cap, 5) : '',
    limb(nearArm, neck, shirt, skin, 13),
  ])
}

export const batting: Pose = {
  head: [6, -150],
  neck: [0, -126],
  hip: [-6, -74],
  arms: [
    [
      [32, -112],
      [54, -134],
    ],
    [
      [28, -102],
      [56, -126],
    ],
  ],
  legs: [
    [
      [-36, -44],
      [-46, -4],
    ],
    [
      [28, -44],
      [34, -2],
    ],
  ],
}
export const bowling: Pose = {
  head: [10, -152],
  neck: [2, -128],
  hip: [-10, -76],
  arms: [
    [
      [-26, -104],
      [-44, -80],
    ],
    [
      [16, -164],
      [34, -200],
    ],
  ],
  legs: [
    [
      [-40, -50],
      [-72, -30],
    ],
    [
      [22, -46],
      [40, -4],
    ],
  ],
}
export const cheering: Pose = {
  head: [0, -156],
  neck: [0, -130],
  hip: [0, -78],
  arms: [
    [
      [-26, -156],
      [-34, -192],
    ],
    [
      [26, -156],
      [38, -190],
    ],
  ],
  legs: [
    [
      [-14, -42],
      [-20, -4],
    ],
    [
      [16, -42],
      [22, -4],
    ],
  ],
}
export const crouching: Pose = {
  head: [20, -112],
  neck: [8, -94],
  hip: [-20, -58],
  arms: [
    [
      [30, -70],
      [44, -56],
    ],
    [
      [28, -64],
      [46, -48],
    ],
  ],
  legs: [
    [
      [10, -50],
      [-6, -4],
    ],
    [
      [18, -44],
      [12, -2],
    ],
  ],
}

/**
 * The end of the handle is the origin and the blade runs up from it, so x and y name the point
 * where the hands grip.
 */
export const bat = (x: number, y: number, turn: number): string =>
  place(
    path('M-4 0L4 0L4 -26L9 -32L9 -96C9 -104 -9 -104 -9 -96L-9 -32L-4 -26Z', '#e8c07a') +
      path('M-4 0L4 0L4 -26L-4 -26Z', '#2f5fa8') +
      path('M4 -34L9 -34L9 -96L4 -99Z', '#b98a4a'),
    x,
    y,
    1,
    turn,
  )

/** The whole street plays, five minutes before the light goes. */
export const cricket = (isStage = false): Drawing => {
  const d = new Drawing(1440, 1080, 131, isStage)
  const { random } = d
  const ground = 640
  d.add(
    d.fill(
      d.linear([
        [0, '#6fa8d0'],
        [0.26, '#ffd9a0'],
        [0.46, '#ffb46a'],
        [0.6, '#ffe0a0'],
      ]),
    ),
    d.clouds([0, -60, 1440, 520], '#fff0dc', {
      density: 0.52,
      stretch: 3,
      scale: 0.0026,
      seed: 27,
    }),
    d.glow(1120, 420, 620, '#fff0a8', 0.95),
    circle(1120, 430, 50, '#fffbe0'),
    birds(random, 400, 200, 140, 9, '#7a6a7a'),
    group(skyline(random, 1440, ground, [90, 270], '#c99a86', '#fff0c0'), 'opacity=".85"'),
    group(
      [
        ...times(15, () =>
          place(
            tree(random, '#5a4030', '#7a8f3f'),
            random.between(-20, 1460),
            ground + 12,
            random.between(0.6, 1.15),
          ),
        ),
        rect(0, ground - 26, 1440, 40, '#9a8a4a'),
      ],
      `filter="${d.waver(9, 0.05)}"`,
    ),
    rect(
      0,
      ground,
      1440,
      440,
      d.linear([
        [0, '#d9b85a'],
        [0.3, '#a8a04a'],
        [1, '#5f7a38'],
      ]),
    ),
    group(
      path(
        `M640 ${ground + 14}L830 ${ground + 14}L1130 1090L250 1090Z`,
        d.linear([
          [0, '#f2cf94'],
          [1, '#c98f5c'],
        ]),
      ),
      `filter="${d.waver(20, 0.03)}"`,
    ),
    group(
      times(420, () => {
        // One value drives height on the canvas, length and thickness, so nearer blades are lower,
        // longer and thicker: 0.5 gives y 867, a rise of 12 and a width of 2.2.
        const depth = random.next()
        const [x, y] = [random.between(0, 1440), ground + 12 + depth * 430]
        return stroke(
          `M${x} ${y}l${random.between(-5, 5)} ${-6 - depth * 12}`,
          random.pick(['#7a8f3a', '#c9b85a', '#4f6a30', '#e0cf7a']),
          1 + depth * 2.4,
          'opacity=".7"',
        )
      }),
    ),
  )
  const shadow = (x: number, y: number, s: number) =>
    path(
      `M${x - 20 * s} ${y}L${x + 30 * s} ${y}L${x - 150 * s} ${y + 36 * s}L${x - 210 * s} ${y + 34 * s}Z`,
      '#3a2a2c',
      `opacity=".32" filter="${d.blur(4)}"`,
    )
  // The shadow comes first so that the figure covers it. Math.abs keeps it falling to the lower
  // left for a mirrored figure too; with a plain -0.9 it would flip to the right and climb above
  // the feet.
  const stands = (part: string, x: number, y: number, s: number) => [
    shadow(x, y, Math.abs(s)),
    place(part, x, y, s),
  ]
  d.act(
    ...stands(
      player(bowling, { shirt: '#f4efe2', trousers: '#3d5a98', cap: '#2f7a4c' }),
      760,
      740,
      0.95,
    ),
    ...stands(player(cheering, { shirt: '#e0483e', trousers: '#5a4a3a' }), 240, 720, 0.74),
    ...stands(player(crouching, { shirt: '#2f8f83', trousers: '#e8e0cf' }), 1160, 760, -0.9),
    ...stands(
      player(cheering, { shirt: '#f2b134', trousers: '#3a3f5a', skin: '#a36a45' }),
      1330,
      726,
      0.72,
    ),
    ...stands(player(crouching, { shirt: '#6a4fa0', trousers: '#d9c39a' }), 420, 790, 1),
  )
  // Rows rise by 33 and bricks are 31 high, which leaves a joint of 2, and the fourth row tops out
  // at -133. Odd rows shift by 5 and take the darker red. The rows are joined because stands takes
  // a single string.
  const bricks = [0, 1, 2, 3]
    .map(
      (row) =>
        rect(
          -42 + (row % 2) * 5,
          -34 - row * 33,
          84,
          31,
          row % 2 ? '#b8503a' : '#d0674a',
          'rx="3"',
        ) + rect(-42 + (row % 2) * 5, -34 - row * 33, 84, 7, '#f0a080', 'opacity=".6"'),
    )
    .join('')
  d.add(...stands(bricks, 380, 1000, 1.15))
  // The bat is listed before the batsman, so his hands cover the handle. Its grip at [52, -130]
  // has to match the hands in the batting pose, [54, -134] and [56, -126]; sharing one group keeps
  // them together at the scale of 2.35.
  d.act(
    ...stands(
      group([
        bat(52, -130, -68),
        player(batting, { shirt: '#2f7a4c', trousers: '#f0ead8', cap: '#c2303a' }),
      ]),
      560,
      1010,
      2.35,
    ),
    group([
      stroke(
        'M1000 190C900 250 800 420 716 640',
        '#fff6d4',
        5,
        'stroke-dasharray="2 22" opacity=".9"',
      ),
      circle(1006, 186, 15, '#e8f05a'),
      stroke('M994 182q12 -10 24 2', '#fffde0', 3),
    ]),
    group(
      times(26, () =>
        circle(
          random.between(420, 800),
          random.between(960, 1040),
          random.between(8, 36),
          '#f7dcae',
          `opacity="${random.between(0.1, 0.3).toFixed(2)}"`,
        ),
      ),
      `filter="${d.blur(9)}"`,
    ),
    d.glow(1150, 420, 900, '#ffdf90', 0.35),
  )
  return d.finish(0.14, 0.32)
}
