/*
 * Paints a misty tea garden from the sky forwards. Five hills are described as data and drawn by
 * one loop; each fills down to the bottom edge, so the next one hides its lower part and only a
 * band of it remains. A single wave function per hill shapes the ridge, bends the rows of bushes
 * and sets the trees on the slope. The pickers and a bank of loose leaves go on last, outside the
 * loop.
 */
import { blend, circle, Drawing, ellipse, group, path, place, stroke, times } from '../drawing'
import { birds, tree } from '../props'

const picker = (shawl: string, skirt: string): string =>
  group([
    path('M-20 0C-22 -34 -16 -56 0 -58C16 -56 22 -34 20 0Z', skirt),
    path('M-15 -50C-20 -82 -12 -96 0 -96C12 -96 19 -80 15 -50C6 -44 -6 -44 -15 -50Z', shawl),
    stroke('M12 -84C26 -76 32 -64 36 -54', '#7a4a30', 6),
    circle(3, -108, 10, '#7a4a30'),
    path(
      'M-10 -104C-12 -126 16 -126 15 -108C8 -116 -2 -114 -4 -96C-8 -96 -10 -100 -10 -104Z',
      shawl,
    ),
    path('M-40 -86C-40 -64 -34 -44 -24 -40C-12 -42 -8 -64 -8 -88Z', '#b98542'),
    stroke('M-38 -76L-9 -77M-36 -64L-10 -65M-32 -52L-14 -53', '#7d5526', 2.4),
    ellipse(-24, -87, 16, 6, '#5c9a3c'),
    stroke('M-30 -88C-20 -118 -4 -122 4 -118', '#7d5526', 2.6),
  ])

/** Tea gardens near Sreemangal on a misty morning. */
export const teaGarden = (): Drawing => {
  const d = new Drawing(1440, 960, 5)
  const { random } = d
  d.add(
    d.fill(
      d.linear([
        [0, '#8fc4d6'],
        [0.3, '#cfe3d2'],
        [0.5, '#fff0c4'],
      ]),
    ),
    d.clouds([0, -40, 1440, 420], '#ffffff', {
      density: 0.5,
      stretch: 2.6,
      scale: 0.003,
      seed: 21,
    }),
    d.glow(1060, 250, 520, '#fff3b8', 0.9),
    birds(random, 420, 170, 150, 9, '#5f8a86'),
  )
  // The order is far to near and must stay so, since each hill covers what lies below its ridge.
  // The two far hills have 0 rows and stay smooth; shift moves the wave so that the ridges do not
  // run parallel.
  const hills = [
    { top: 330, swell: 46, colour: '#a9c9b0', rows: 0, shift: 0.3 },
    { top: 395, swell: 52, colour: '#84b18c', rows: 0, shift: 2.1 },
    { top: 455, swell: 56, colour: '#5f9a5c', rows: 16, shift: 4.4 },
    { top: 545, swell: 70, colour: '#4a8a43', rows: 15, shift: 0.9 },
    { top: 680, swell: 84, colour: '#38762f', rows: 13, shift: 3.3 },
  ]
  hills.forEach(({ top, swell, colour, rows, shift }, index) => {
    // A long wave with a shorter one of 0.22 of its strength on top. A positive drop moves the
    // line down the slope, because y grows downwards.
    const height = (x: number, drop = 0) =>
      top + Math.sin(x / 260 + shift) * swell + Math.sin(x / 117 + shift * 3) * swell * 0.22 + drop
    // 37 points 40 apart reach from 0 to 1440 exactly. A bend below 1 flattens the line towards
    // its mean height: with top 545, drop 20, a wave height of 600 and bend 0.7 the point is 420 +
    // 169.5 = 589.5.
    const outline = (drop: number, bend = 1) =>
      times(37, (step) => {
        const x = step * 40
        return `${step ? 'L' : 'M'}${x} ${(height(x, drop) * bend + (1 - bend) * (top + drop)).toFixed(1)}`
      }).join('')
    const near = index - 1
    d.add(
      path(
        `${outline(0)}L1440 960L0 960Z`,
        d.linear([
          [0, blend(colour, '#fff3b0', 0.22)],
          [0.6, colour],
          [1, blend(colour, '#10352a', 0.4)],
        ]),
      ),
    )
    // Bushes grow with the square of the nearness: 6.9, 12.6 and 22.1 on the three planted hills.
    const size = 5 + near * near * 1.9
    const bushes = times(rows, (row) => {
      const drop = 8 + row * size * 1.42
      const bend = Math.max(0.35, 1 - row * 0.03)
      // Dashes of length 0 appear as dots only with round or square line caps, so the bushes
      // depend on the caps that stroke gives. The offset moves each row by roughly half the dot
      // spacing, so bushes do not line up in columns.
      const dash = `stroke-dasharray="0 ${(size * 1.16).toFixed(1)}" stroke-dashoffset="${(row * size * 0.53).toFixed(1)}"`
      const base = blend(colour, row % 2 ? '#0f3a22' : '#17481f', 0.32)
      const light = blend(colour, '#e6f08a', random.between(0.3, 0.5))
      // Three passes over one dash pattern make a bush: a dark one lower down, the body, and a
      // narrow light one shifted up and to the right.
      return [
        stroke(outline(drop + size * 0.34, bend), base, size * 1.3, dash),
        stroke(outline(drop, bend), blend(colour, '#9fce4f', 0.25), size * 1.14, dash),
        `<g transform="translate(${(size * 0.14).toFixed(1)} ${(-size * 0.2).toFixed(1)})">${stroke(outline(drop, bend), light, size * 0.55, dash)}</g>`,
      ].join('')
    })
    d.add(group(bushes, index > 2 ? `filter="${d.waver(6 + near * 2, 0.06)}"` : ''))
    const shade = times(index === 4 ? 2 : 6, () => {
      const x = random.between(30, 1410)
      // The foot is set 14 below the ridge at the same x, so the trunk is rooted in the slope and
      // not floating. The size runs up to 0.8 on the nearest hill.
      return place(
        tree(random, blend('#5a4632', colour, 0.4), blend(colour, '#2e6b3c', 0.5)),
        x,
        height(x, 14),
        0.28 + index * 0.13,
      )
    })
    if (index > 0) d.add(group(shade, `filter="${d.waver(10, 0.06)}"`))
    // Mist is laid after its hill and before the next, which then covers the lower part. It thins
    // from 0.46 to 0.31, and the nearest hill stays clear.
    if (index < 4)
      d.add(
        d.clouds([0, top - 40, 1440, 200], '#fffbe6', {
          density: 0.46 - index * 0.05,
          stretch: 5,
          scale: 0.0024,
          seed: 30 + index,
        }),
      )
  })
  d.add(
    place(picker('#e0483e', '#f2b134'), 560, 800, 1.5),
    place(picker('#3f6bb0', '#e86f8a'), 800, 742, -1.2),
    place(picker('#f0a02e', '#8a3f7a'), 1080, 790, 1.36),
    place(picker('#d9437a', '#3f8f8a'), 300, 700, 0.92),
    path('M0 960L0 872C160 850 320 896 480 908C760 926 1000 884 1440 916L1440 960Z', '#245a25'),
    group(
      times(150, () => {
        const x = random.between(-10, 1450)
        const y = random.between(872, 966)
        const colour = random.pick(['#2f6b2a', '#4f8f35', '#7fb544', '#a9cf58', '#1f4f24'])
        // Each leaf turns about its own centre; without the centre in the rotation it would swing
        // around the corner of the picture.
        return ellipse(
          x,
          y,
          random.between(10, 24),
          random.between(5, 10),
          colour,
          `transform="rotate(${random.between(-60, 60).toFixed(0)} ${x.toFixed(0)} ${y.toFixed(0)})"`,
        )
      }),
    ),
  )
  return d.finish(0.14, 0.28)
}
