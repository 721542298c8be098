/*
 * Builds an evening river scene on a 1440 by 960 Drawing, from the sky down to the reeds in the
 * foreground. The shore height anchors the far bank, the water, the reflections and the light on
 * the waves. Scenery goes through d.add, while the boats are handed to d.act as pairs of
 * reflection and hull. The optional flag is passed straight to the Drawing.
 */
import {
  circle,
  curve,
  Drawing,
  ellipse,
  group,
  path,
  place,
  rect,
  ridge,
  stroke,
  times,
} from '../drawing'
import { birds, boat, palm, tree } from '../props'

/** Country boats on a wide river in the evening. */
export const riverBoats = (isStage = false): Drawing => {
  const d = new Drawing(1440, 960, 11, isStage)
  const { random } = d
  // Everything tied to the horizon derives from this except the sun, whose lower edge at 408 + 58
  // = 466 is a separate number, as are the boats' positions.
  const shore = 470
  d.add(
    d.fill(
      d.linear([
        [0, '#3a3f7a'],
        [0.18, '#8a5a94'],
        [0.34, '#e8796a'],
        [0.46, '#ffb765'],
        [0.5, '#ffe3a1'],
        [1, '#ffe3a1'],
      ]),
    ),
  )
  d.add(
    d.clouds([0, -60, 1440, 420], '#5b3f86', {
      density: 0.5,
      stretch: 3.4,
      scale: 0.0022,
      seed: 5,
    }),
    d.clouds([0, 20, 1440, 400], '#ff9f86', { density: 0.42, stretch: 4, scale: 0.0026, seed: 9 }),
    d.clouds([0, 210, 1440, 240], '#ffd9a0', { density: 0.4, stretch: 6, scale: 0.003, seed: 14 }),
    d.glow(930, 410, 520, '#ffd27a', 0.95),
    circle(
      930,
      408,
      58,
      d.radial([
        [0, '#fffbe4'],
        [0.8, '#ffedb0'],
        [1, '#ffd98a'],
      ]),
    ),
    birds(random, 520, 210, 130, 11, '#4a3358'),
  )
  // Built once and kept, because the same array is drawn again upside down. Calling the random
  // tree builders a second time would give a reflection that did not match the bank. Trees stop at
  // 620 and resume at 1130, leaving the sun at 930 in the open.
  const far = [
    path(ridge(random, 1440, shore - 26, 16, shore + 4, 14), '#a8657c'),
    path(ridge(random, 1440, shore - 14, 12, shore + 4, 20), '#7c4a6d'),
    ...times(26, () =>
      place(
        tree(random, '#4a2f4f', '#5d3a5e'),
        random.between(0, 620),
        shore + 4,
        random.between(0.22, 0.42),
      ),
    ),
    ...times(7, () =>
      place(
        palm(random, '#4a2f4f', '#553457'),
        random.between(30, 560),
        shore + 4,
        random.between(0.3, 0.5),
      ),
    ),
    ...times(12, () =>
      place(
        tree(random, '#6a3f5c', '#7b4868'),
        random.between(1130, 1440),
        shore + 3,
        random.between(0.18, 0.34),
      ),
    ),
  ]
  d.add(group(far, `filter="${d.waver(9, 0.07)}"`))
  const water = d.linear([
    [0, '#ffcf86'],
    [0.12, '#f2906a'],
    [0.4, '#a3577b'],
    [1, '#2b2a5e'],
  ])
  // Added after the bank, so it hides the few units of ridge and trunk below the shore line, and
  // before the reflection, which must lie on top of it.
  d.add(rect(0, shore, 1440, 960 - shore, water))
  // Maps y to 940 - y, a mirror exactly at the shore: a treetop at 400 lands at 540.
  d.add(
    group(
      far,
      `transform="translate(0 ${shore * 2}) scale(1 -1)" filter="${d.waver(26, 0.012, 0.09)}" opacity=".5"`,
    ),
  )
  d.add(
    group(
      times(210, () => {
        // The power pushes values towards 0, crowding the glints near the horizon: a draw of 0.5
        // becomes about 0.33, giving y near 631. Spread and size grow with depth, so the path of
        // light widens towards the viewer.
        const depth = random.next() ** 1.6
        const y = shore + 6 + depth * 470
        const spread = 40 + depth * 240
        // Multiplying two random values gathers the glints around x = 930, directly below the sun.
        const x = 930 + random.between(-1, 1) * random.next() * spread * 1.5
        return ellipse(
          x,
          y,
          8 + depth * random.between(20, 70),
          1 + depth * 3.6,
          depth < 0.5 ? '#fff0bd' : '#ffc27e',
          `opacity="${random.between(0.35, 0.95).toFixed(2)}"`,
        )
      }),
      'style="mix-blend-mode:screen"',
    ),
    ...times(150, () => {
      const depth = random.next() ** 1.3
      const y = shore + 10 + depth * 480
      const x = random.between(-40, 1440)
      const long = 20 + depth * 150
      return stroke(
        `M${x} ${y}q${long / 4} ${-depth * 7} ${long / 2} 0t${long / 2} 0`,
        random.chance(0.5) ? '#1d1b4a' : '#f7a883',
        1 + depth * 3,
        `opacity="${(0.1 + depth * 0.18).toFixed(2)}"`,
      )
    }),
  )
  const sailing = { skin: '#3a2030', top: '#5a2f45', bottom: '#43263c', hair: '#241322' }
  // Returns the reflection first and the boat second, so the hull covers the join. The mirror is
  // placed at scale 1 and its text then rewritten, which depends on place printing scale(1 1).
  // Math.abs keeps the copy upside down even for a negative scale. At 1.45 it sits 14 * 1.45 =
  // 20.3 lower.
  const floating = (part: string, x: number, y: number, scale: number) => {
    const mirrored = place(
      part,
      x,
      y + 14 * Math.abs(scale),
      1,
      0,
      `opacity=".42" filter="${d.waver(22, 0.01, 0.08)}"`,
    ).replace('scale(1 1)', `scale(${scale} ${-Math.abs(scale)})`)
    return [mirrored, place(part, x, y, scale)]
  }
  // Listed with the large near boat last, so that it follows the small distant ones.
  d.act(
    floating(boat({ wood: '#5b3448', sail: '#d9705f', rower: sailing }), 330, 560, 0.5),
    floating(boat({ wood: '#4e2d45', sail: '#f0a469' }), 1240, 530, 0.34),
    floating(boat({ wood: '#6a3a42', roof: '#8d5a48', rower: sailing }), 610, 520, 0.3),
    floating(
      boat({
        wood: '#51293a',
        roof: '#a9683f',
        rower: { skin: '#5d3529', top: '#b8443c', bottom: '#2f4a6b', hair: '#1c1014' },
      }),
      760,
      760,
      1.45,
    ),
  )
  d.add(
    ...times(16, () => {
      // Reeds root at 970, below the 960 high picture, so their feet stay out of sight, and their
      // tips lean 10 to 46 to the right.
      const x = random.between(-20, 330)
      const height = random.between(70, 190)
      return stroke(
        curve([
          [x, 970],
          [x + 8, 970 - height * 0.6],
          [x + random.between(10, 46), 970 - height],
        ]),
        random.pick(['#1d1838', '#2a1f45', '#3c2850']),
        random.between(3, 7),
      )
    }),
    ...times(7, () =>
      ellipse(
        random.between(40, 420),
        random.between(890, 950),
        random.between(28, 54),
        random.between(7, 13),
        random.pick(['#2b3a55', '#39405f', '#24294f']),
      ),
    ),
  )
  return d.finish()
}
