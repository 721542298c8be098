/*
 * Describes two city films, a street in the rain and a sky of kites. Each film pairs a still stage
 * with an act function that adds the moving parts for a given time. Frames are drawn
 * independently, so act keeps no state: every position is computed from the time, and random
 * sources are created anew with a fixed seed so that each drop or kite keeps its character from
 * frame to frame. Later additions cover earlier ones.
 */
import { type Drawing, ellipse, group, path, place, Random, stroke, times } from '../drawing'
import { flying, hands, kite, kiteColours, kites } from '../photos/kites'
import { monsoonStreet } from '../photos/street'
import { rickshaw, umbrella, walker } from '../props'
import { between, ease, type Film, pop } from './film'

/**
 * Draws slanted streaks of rain that loop from top to bottom.
 */
const fall = (d: Drawing, time: number, count: number, width: number, height: number) => {
  const random = new Random(5)
  d.add(
    times(count, () => {
      // Every drop takes four numbers in this order. Adding or moving a draw changes all the rain
      // after it.
      const [x, start, long, speed] = [
        random.between(0, width + 200),
        random.next(),
        random.between(40, 110),
        random.between(1.1, 1.7),
      ]
      // Runs from 150 above the top to 50 below the bottom, so a streak, at most 110 long, jumps
      // back unseen. With start 0.5 and speed 1.5, the sum at one second is 2, the remainder 0 and
      // the streak back at -150.
      const way = ((start + time * speed) % 1) * (height + 200) - 150
      return stroke(
        `M${(x - way * 0.16).toFixed(1)} ${way.toFixed(1)}l${(-long * 0.16).toFixed(1)} ${long.toFixed(0)}`,
        '#dfe8ff',
        2.4,
        'opacity=".34"',
      )
    }),
  )
}

const ripples = (d: Drawing, time: number, count: number, top: number, height: number) => {
  const random = new Random(9)
  d.add(
    times(count, () => {
      const [x, depth, start] = [random.between(0, 1080), random.next(), random.next()]
      // Each ring lives 1/1.2 s, growing and fading together. With depth 0.5 and age 0.5 its
      // radius is 23 × 0.5 = 11.5 and its opacity 0.30; rings further down are larger, as if
      // nearer.
      const age = (start + time * 1.2) % 1
      const r = (8 + depth * 30) * age
      return ellipse(
        x,
        top + depth * height,
        r,
        r * 0.3,
        'none',
        `stroke="#dbe6ff" stroke-width="2.4" opacity="${((1 - age) * 0.6).toFixed(2)}"`,
      )
    }),
  )
}

/** Two rickshaws pass each other in the rain. */
export const rainRickshaw: Film = {
  width: 540,
  height: 960,
  seconds: 12,
  loss: 34,
  tune: 'tin-roof',
  stage: monsoonStreet(true),
  view: [160, 0, 759, 1350],
  act: (d, time) => {
    // Adds the reflection, the shadow and then the vehicle itself. The flip maps a height Y to 2y
    // + 10 - Y, a mirror line five units below y, so a hop upwards sends the reflection down. A
    // negative scale is allowed, which is why the shadow's radii take the absolute value.
    const ride = (part: string, x: number, y: number, scale: number) => {
      const hop = Math.sin(time * 9) * 2.4
      d.add(
        group(
          place(part, x, y + hop, scale),
          `transform="translate(0 ${2 * y + 10}) scale(1 -1)" opacity=".3"`,
        ),
        ellipse(
          x + 20 * scale,
          y + 2,
          140 * Math.abs(scale),
          8 * Math.abs(scale),
          '#0e1028',
          'opacity=".55"',
        ),
        place(part, x, y + hop, scale),
      )
    }
    // Both ends lie outside the visible range of x, 160 to 919. The turn is derived from the
    // position and not from the time, so it slows down and stops with the ride.
    const far = between(1150, -60, ease(time, 3.4, 12.5))
    ride(
      rickshaw({
        hood: '#2f6fb0',
        body: '#8a3f6a',
        trim: '#ffd24a',
        turn: -far / 24,
        puller: { skin: '#8d5a3b', top: '#e0a13e', bottom: '#3a4f7a', hair: '#17131a' },
        riders: [{ skin: '#b67c54', top: '#4fa08a', bottom: '#2f4a6b', hair: '#1d1716' }],
      }),
      far,
      965,
      -0.95,
    )
    const near = between(-130, 1240, ease(time, 0.2, 8.6))
    ride(
      rickshaw({
        hood: '#c2354a',
        body: '#20786f',
        trim: '#ffc13d',
        turn: near / 68,
        puller: { skin: '#7a4a30', top: '#e8e0cf', bottom: '#44608c', hair: '#17131a' },
        riders: [{ skin: '#b67c54', top: '#f08a4b', bottom: '#7b3f78', hair: '#1d1716' }],
      }),
      near,
      1130,
      1.75,
    )
    // The walk is timed to end at 13.5 s, after the film, so she is still moving in the last
    // frame, at about x = 398.
    const lady = between(980, 330, ease(time, 6, 13.5))
    const step = Math.sin(time * 7) * 3
    d.add(
      place(
        [
          walker({ skin: '#a36a45', top: '#f2b134', bottom: '#b5315a', hair: '#1d1716' }, 'saree'),
          place(umbrella('#2d5f9a'), 13, -48),
        ],
        lady,
        1290 + step,
        3,
        step * 0.3,
      ),
    )
    // Rings and rain come last, so that they fall in front of everyone.
    ripples(d, time, 36, 900, 430)
    fall(d, time, 110, 1080, 1350)
  },
}

/** Kites over Old Dhaka, until one of them is cut. */
export const kiteSky: Film = {
  width: 540,
  height: 960,
  seconds: 20,
  tune: 'first-morning',
  stage: kites(true),
  view: [160, 0, 759, 1350],
  act: (d, time) => {
    const random = new Random(3)
    const cutAt = 12.4
    const all = flying.map(([x, y, scale, tilt], index) => {
      // The two indexes differ by 3i + 2, which is never a multiple of nine, so a kite does not
      // get the same entry twice. The list needs at least nine colours.
      const [first, second] = [
        kiteColours[index % 9] as string,
        kiteColours[(index * 4 + 2) % 9] as string,
      ]
      const phase = random.between(0, 6)
      // Seconds since the cut, and zero for all other kites. It feeds drift, fall and spin: two
      // seconds after the cut the kite is 92 further right, and its turn has grown by 68.
      const lost = index === 2 ? Math.max(0, time - cutAt) : 0
      // The second kite goes for the third one.
      const hunt = index === 1 ? ease(time, 8, cutAt) * (1 - ease(time, cutAt + 0.3, cutAt + 3)) : 0
      const away = Math.sin(time * 0.7 + phase) * 44 * scale
      const up = Math.cos(time * 0.9 + phase * 2) * 26 * scale
      return {
        at: [
          between(x + away, 590, hunt) + lost * 46,
          between(y + up, 410, hunt) + lost * lost * 9 + Math.sin(lost * 5) * 16,
        ] as const,
        drawn: kite(first, second, index % 2 === 0, time + phase),
        scale,
        turn: tilt + Math.sin(time * 1.6 + phase) * 9 + lost * 34,
        isLost: lost > 0,
      }
    })
    // Hand and kite belong together by index, so there may be no more hands than kites. Kites
    // beyond the last hand fly without a visible string, and the lost kite drops its string at the
    // cut.
    for (const [index, [hx, hy]] of hands.entries()) {
      const {
        at: [x, y],
        isLost,
      } = all[index] as (typeof all)[number]
      const pull = Math.sin(time * 2.4 + index) * 4
      if (!isLost)
        d.add(
          stroke(
            `M${x} ${y}Q${(x + hx) / 2 + 60} ${(y + hy) / 2 + 110} ${hx + pull} ${hy}`,
            '#fff6e0',
            2.2,
            'opacity=".8"',
          ),
        )
    }
    d.add(all.map(({ at, drawn, scale, turn }) => place(drawn, ...at, scale, turn)))
    // Starts 0.2 s after the cut. The size overshoots, about 1.35 at 12.78 s, settles at 1 by
    // 12.95 s and shrinks away just before 15.8 s.
    const size = pop(time, cutAt + 0.2, cutAt + 3.4)
    if (size > 0) {
      // The step 0.19635 is 2π/32, so 32 points close the circle. Even points reach 276 and odd
      // ones 214, which makes the star, and the factor 0.52 flattens it to fit the word.
      const burst = times(32, (index) => {
        const reach = index % 2 ? 214 : 276
        return `${index ? 'L' : 'M'}${(Math.cos(index * 0.19635) * reach).toFixed(0)} ${(Math.sin(index * 0.19635) * reach * 0.52).toFixed(0)}`
      }).join('')
      d.add(
        place(
          [
            path(
              `${burst}Z`,
              '#ffd21f',
              'stroke="#d9303a" stroke-width="12" stroke-linejoin="round"',
            ),
            '<text y="26" text-anchor="middle" font-size="84" font-weight="700" font-family="Noto Sans Bengali, Lohit Bengali" fill="#c2202f">ভোকাট্টা!</text>',
          ],
          540,
          650,
          size,
          -7,
        ),
      )
    }
  },
}
