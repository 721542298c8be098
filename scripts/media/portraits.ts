/*
 * Renders portraits and page signs to JPEG files as soon as the module is run. Portraits derive
 * their background and pattern from the person's number, so no table of looks has to be kept; the
 * signs are fixed drawings built while the module loads. Both kinds then pass through one save
 * step, which shows the drawing on a shared page and takes a screenshot of it.
 */
import { mkdir } from 'node:fs/promises'
import path from 'node:path'
import {
  blend,
  circle,
  Drawing,
  ellipse,
  group,
  place,
  path as shape,
  stroke,
  times,
} from './drawing'
import { bust } from './faces'
import { faceOf, portraitNumbers } from './people'
import { show, withPage } from './render'

/** `npx tsx scripts/media/portraits.ts` draws the people and the signs of the pages. */
const folder = path.join(__dirname, '../../backend/media/files/portraits')
/**
 * Used for the drawings and for the page they are shown on, so the two stay equal. The coordinates
 * in the signs are written for 320 and do not follow a change.
 */
const size = 320
const grounds = [
  ['#ffd9a0', '#ff9a6a'],
  ['#a8e0d0', '#3f9a9a'],
  ['#c9d6ff', '#6f86d9'],
  ['#ffc9d6', '#e0708f'],
  ['#e6f0a8', '#8fb84f'],
  ['#f0d0ff', '#a070c8'],
  ['#ffe6b8', '#d9a04a'],
  ['#b8e0f7', '#4f93c0'],
] as const

const portrait = (number: number): Drawing => {
  const d = new Drawing(size, size, number)
  // 5 and 8 have no common factor, so eight numbers in a row get eight different grounds. For 103
  // it is 515 % 8 = 3, the fourth pair. With a number of grounds divisible by 5, some pairs would
  // never come up.
  const [light, deep] = grounds[(number * 5) % grounds.length] as readonly [string, string]
  // 0 leaves the ground plain, 1 scatters circles, 2 tilted leaves and 3 slanted strokes. Number
  // 102 gives 2 and so gets leaves.
  const motif = number % 4
  d.add(
    d.fill(
      d.linear(
        [
          [0, light],
          [1, deep],
        ],
        70,
      ),
    ),
    ...times(motif === 0 ? 0 : 14, () => {
      const [x, y, r] = [
        d.random.between(0, size),
        d.random.between(0, size),
        d.random.between(10, 42),
      ]
      const colour = blend(light, '#ffffff', 0.5)
      if (motif === 1) return circle(x, y, r, colour, 'opacity=".28"')
      if (motif === 2)
        return ellipse(
          x,
          y,
          r,
          r * 0.42,
          blend(deep, '#2f7a4c', 0.5),
          `opacity=".4" transform="rotate(${d.random.between(0, 180).toFixed(0)} ${x.toFixed(0)} ${y.toFixed(0)})"`,
        )
      // Reached for motif 3 alone, because 0 repeats zero times and 1 and 2 have returned above.
      return stroke(`M${x} ${y}l${r * 2} ${-r}`, colour, 7, 'opacity=".3"')
    }),
    d.glow(70, 50, 220, '#fffbe6', 0.6),
    place(bust(d, faceOf(number)), -8, -2, 0.84),
  )
  return d
}

/**
 * Takes the shapes as a function so that they are made with the sign's own drawing at hand. They
 * go in one group with one filter, which casts a single shadow for the whole symbol and not one
 * for each part.
 */
const sign = (ground: readonly [string, string], parts: (d: Drawing) => string[]): Drawing => {
  const d = new Drawing(size, size, 5)
  return d.add(
    d.fill(
      d.linear(
        [
          [0, ground[0]],
          [1, ground[1]],
        ],
        60,
      ),
    ),
    d.glow(90, 60, 240, '#ffffff', 0.35),
    group(
      parts(d),
      `filter="${d.filter('<feDropShadow dx="4" dy="8" stdDeviation="6" flood-color="#1a1030" flood-opacity=".4"/>')}"`,
    ),
  )
}

/** A bowl, a drop, a wheel and a leaf. */
const signs: Record<number, Drawing> = {
  103: sign(['#ffb64a', '#d9472f'], () => [
    shape('M60 158L260 158C256 226 220 258 160 258C100 258 64 226 60 158Z', '#fff6e0'),
    shape('M60 158C90 132 230 132 260 158Z', '#f7c95a'),
    ...times(17, (index) =>
      ellipse(
        84 + index * 9.4,
        148 - Math.sin((index / 16) * Math.PI) * 12,
        8,
        3.4,
        '#fffdf2',
        `transform="rotate(${index * 37} ${84 + index * 9.4} 146)"`,
      ),
    ),
    stroke('M96 192L224 192', '#d9472f', 7),
    stroke(
      'M126 120C112 96 140 84 126 58M162 116C148 92 176 80 162 50M198 120C184 96 212 84 198 58',
      '#fff6e0',
      8,
    ),
  ]),
  302: sign(['#3fae6a', '#14603f'], () => [
    shape(
      'M160 48C200 110 236 148 236 192C236 236 202 266 160 266C118 266 84 236 84 192C84 148 120 110 160 48Z',
      '#e0303a',
    ),
    shape(
      'M112 190C112 160 130 140 144 116C138 150 132 176 140 206C132 212 114 212 112 190Z',
      '#ff8a8a',
    ),
    stroke('M130 206L152 206L164 178L182 230L194 206L206 206', '#ffffff', 9),
  ]),
  303: sign(['#4fb0e0', '#23508f'], () => [
    circle(160, 160, 96, 'none', 'stroke="#ffffff" stroke-width="15"'),
    stroke(
      times(
        12,
        (index) =>
          `M160 160L${(160 + Math.cos(index * 0.5236) * 92).toFixed(1)} ${(160 + Math.sin(index * 0.5236) * 92).toFixed(1)}`,
      ).join(''),
      '#dff0ff',
      3.4,
    ),
    circle(160, 160, 18, '#ffc93f'),
    stroke('M40 262q30 -22 60 0t60 0t60 0t60 0', '#bfe6ff', 10),
  ]),
  304: sign(['#b8dc6a', '#2f7a4a'], () => [
    shape('M106 176L214 176L200 262L120 262Z', '#d9703f'),
    shape('M96 160L224 160L224 184L96 184Z', '#f0905a'),
    stroke('M160 162L160 84', '#1f5f38', 9),
    shape(
      'M160 128C110 126 84 98 82 62C126 62 156 84 160 128ZM160 106C162 64 190 42 234 40C236 82 208 108 160 106Z',
      '#f2ffd0',
    ),
    stroke('M160 128C140 104 116 82 92 70M160 106C184 90 206 68 224 50', '#6aa84a', 4),
  ]),
}

withPage(async (page) => {
  // With recursive set, missing parent folders are made and an existing folder is no error, so the
  // script can be run again.
  await mkdir(folder, { recursive: true })
  const save = async (name: string, drawing: Drawing) => {
    // The drawing must be on the page before the screenshot is taken, hence the two awaits in this
    // order. An existing file of the same name is overwritten.
    await show(page, size, size, String(drawing))
    await page.screenshot({ path: path.join(folder, `${name}.jpg`), type: 'jpeg', quality: 80 })
  }
  // One after another on purpose of the shared page: run in parallel, a later drawing could
  // replace an earlier one before its screenshot.
  for (const number of portraitNumbers) await save(String(number), portrait(number))
  // The prefix keeps the two sets of names apart: sign 103 becomes page-103.jpg and cannot
  // overwrite a portrait saved as 103.jpg.
  for (const [number, drawing] of Object.entries(signs)) await save(`page-${number}`, drawing)
})
