/*
 * Draws the film one frame at a time: act takes a drawing and a time in seconds and adds the
 * figures as they stand at that moment. Nothing is remembered between frames, since poses, places
 * and sizes are worked out anew from the time. A body moves by mixing two poses, with ease giving
 * the share. The parts are added from back to front, from the fielders to the shout.
 */
import { circle, ellipse, group, type Point, path, place, Random, stroke, times } from '../drawing'
import { bat, batting, bowling, cheering, cricket, type Pose, player } from '../photos/cricket'
import { between, ease, type Film, pop } from './film'

const mixPoint = (one: Point, other: Point, share: number): Point => [
  between(one[0], other[0], share),
  between(one[1], other[1], share),
]

/** A body on its way from one pose to another. */
const mix = (one: Pose, other: Pose, share: number): Pose => {
  // Limbs are paired by index. One without a partner in the other pose is mixed with itself and so
  // stays where it is.
  const limbs = (from: Pose['arms'], to: Pose['arms']): Pose['arms'] =>
    from.map(([joint, end], index) => {
      const [nextJoint, nextEnd] = to[index] ?? [joint, end]
      return [mixPoint(joint, nextJoint, share), mixPoint(end, nextEnd, share)]
    })
  return {
    head: mixPoint(one.head, other.head, share),
    neck: mixPoint(one.neck, other.neck, share),
    hip: mixPoint(one.hip, other.hip, share),
    arms: limbs(one.arms, other.arms),
    legs: limbs(one.legs, other.legs),
  }
}

const runUp: Pose = {
  head: [16, -148],
  neck: [8, -124],
  hip: [-4, -76],
  arms: [
    [
      [-20, -100],
      [-6, -78],
    ],
    [
      [22, -100],
      [34, -78],
    ],
  ],
  legs: [
    [
      [-28, -48],
      [-56, -38],
    ],
    [
      [26, -52],
      [26, -8],
    ],
  ],
}
const ready: Pose = {
  head: [14, -142],
  neck: [4, -120],
  hip: [-8, -72],
  arms: [
    [
      [22, -96],
      [34, -72],
    ],
    [
      [20, -90],
      [38, -66],
    ],
  ],
  legs: [
    [
      [-28, -42],
      [-34, -4],
    ],
    [
      [18, -42],
      [22, -2],
    ],
  ],
}
const followThrough: Pose = {
  ...batting,
  arms: [
    [
      [14, -150],
      [-10, -170],
    ],
    [
      [22, -148],
      [-4, -174],
    ],
  ],
}

/** One ball, and then everybody shouts. */
export const cricketSix: Film = {
  width: 960,
  height: 540,
  seconds: 4,
  tune: 'one-string',
  stage: cricket(true),
  view: [0, 250, 1440, 810],
  act: (d, time) => {
    const joy = ease(time, 2.2, 2.6)
    // No hop until joy begins at 2.2, then one about every 0.39 seconds. The shadow stays on the
    // ground meanwhile.
    const hop = joy * Math.abs(Math.sin(time * 8))
    // A scale may be negative, as in -0.72, but a radius may not, so fielder passes the absolute
    // value.
    const shade = (x: number, y: number, s: number) =>
      ellipse(x, y, 44 * s, 7 * s, '#3a2a2c', 'opacity=".35"')
    const fielder = (x: number, y: number, s: number, shirt: string) => [
      shade(x, y, Math.abs(s)),
      place(
        player(mix(ready, cheering, joy), { shirt, trousers: '#4a4458' }),
        x,
        y - hop * 26 * Math.abs(s),
        s,
      ),
    ]
    d.add(
      ...fielder(240, 720, 0.74, '#e0483e'),
      ...fielder(1330, 726, -0.72, '#f2b134'),
      ...fielder(1120, 770, -0.9, '#2f8f83'),
    )

    const run = ease(time, 0, 0.9)
    const release = ease(time, 0.7, 1)
    // While release is 0 the share swings between 0.15 and 0.85, which moves the legs. At release
    // 1 the swing is gone and the maximum gives 1, the full bowling pose.
    const stride = mix(
      runUp,
      bowling,
      Math.max(release, 0.5 + Math.sin(time * 16) * 0.35 * (1 - release)),
    )
    const bowler = [between(860, 770, run), between(700, 742, run)] as const
    d.add(
      shade(...bowler, 1),
      place(
        player(mix(stride, ready, ease(time, 1.5, 2.1)), {
          shirt: '#f4efe2',
          trousers: '#3d5a98',
          cap: '#2f7a4c',
        }),
        ...bowler,
        -0.95,
      ),
    )

    const swing = ease(time, 1.32, 1.62)
    const pose = mix(mix(ready, batting, ease(time, 1.1, 1.35)), followThrough, swing)
    const hand = pose.arms[1]?.[1] ?? [40, -60]
    // The swing starts from wherever the lift has brought the bat, so their overlap between 1.32
    // and 1.4 makes no jump.
    const turn = between(between(176, 60, ease(time, 1.1, 1.4)), -128, swing)
    // Past 0.6 of the swing the bat is joined after the man and covers him; before that he covers
    // it.
    const front = swing > 0.6
    const blade = bat(hand[0], hand[1], turn)
    const man = player(pose, { shirt: '#2f7a4c', trousers: '#f0ead8', cap: '#c2303a' })
    d.add(shade(560, 1012, 2.4), place(front ? man + blade : blade + man, 560, 1010, 2.35))

    const toBat = ease(time, 1, 1.46)
    const flight = Math.max(0, time - 1.46) / 1.5
    // Both paths meet at 700, 800 when the time is 1.46. The sine passes its top near flight 1, so
    // the ball starts to sink, and the cap holds its height from flight 1.25.
    const ball: Point =
      flight > 0
        ? [
            between(700, 1180, flight),
            800 - Math.sin(Math.min(1, flight * 0.8) * Math.PI * 0.62) * 640,
          ]
        : [between(736, 700, toBat), between(560, 800, toBat)]
    // The same seed in each frame gives each puff its old place and size again, so the dust does
    // not flicker.
    const random = new Random(2)
    if (time > 1)
      d.add(
        circle(
          ...ball,
          between(8, 17, flight > 0 ? 1 - flight * 0.6 : toBat),
          '#e8f05a',
          'stroke="#8f9a1f" stroke-width="2"',
        ),
      )
    // Grows from 0 at 1.1 to 1 at 1.7 and is back at 0 by 2.3.
    const dust = Math.max(0, 1 - Math.abs(time - 1.7) / 0.6)
    d.add(
      group(
        times(14, () =>
          circle(
            random.between(470, 760),
            random.between(965, 1020) - time * 12,
            random.between(10, 34),
            '#f7dcae',
            `opacity="${(dust * random.between(0.1, 0.4)).toFixed(2)}"`,
          ),
        ),
        `filter="${d.blur(7)}"`,
      ),
    )
    // The size is also the opacity of the rays. Their 18 steps of 0.349 make one full circle.
    const size = pop(time, 2.3, 4.3)
    if (size > 0)
      d.add(
        place(
          [
            path(
              'M-290 -96C-200 -140 200 -140 290 -96C320 -30 320 40 286 92C190 130 -190 130 -286 92C-320 40 -320 -30 -290 -96Z',
              '#e0202f',
              'stroke="#ffffff" stroke-width="13"',
            ),
            '<text y="52" text-anchor="middle" font-size="170" font-weight="700" font-family="Noto Sans Bengali, Lohit Bengali" fill="#ffe23a">ছক্কা!</text>',
          ],
          860,
          470,
          size,
          -6,
        ),
        ...times(18, (index) =>
          stroke(
            `M${860 + Math.cos(index * 0.349) * (340 + joy * 20)} ${470 + Math.sin(index * 0.349) * 190}l${Math.cos(index * 0.349) * 50} ${Math.sin(index * 0.349) * 34}`,
            '#fff6c0',
            9,
            `opacity="${size.toFixed(2)}"`,
          ),
        ),
      )
  },
}
