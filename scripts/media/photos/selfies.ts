/*
 * Paints two phone self-portraits, each on a 1080 by 1440 drawing, from back to front: sky,
 * clouds, a blurred setting, then the person and last the arm that holds the phone. Later layers
 * cover earlier ones, so the order of the arguments to add is the depth of the scene. The bust and
 * the arm take their colours from one faceOf record, which keeps sleeve and skin matched to the
 * body. The random source belongs to the drawing and is shared by the helpers, so an extra draw
 * early on shifts the values that later shapes receive.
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
import { bust } from '../faces'
import { faceOf } from '../people'
import { skyline, tree } from '../props'

/** The arm that holds the phone, from the shoulder out of the picture. */
const arm = (sleeve: string, skin: string, flip = 1): string =>
  group(
    [
      stroke('M250 1330C180 1360 80 1390 -60 1430', blend(sleeve, '#1a0c18', 0.12), 190),
      stroke('M90 1384C40 1396 -10 1412 -60 1430', skin, 138),
      stroke('M122 1296C142 1350 146 1410 138 1470', blend(sleeve, '#1a0c18', 0.35), 7),
    ],
    flip < 0 ? 'transform="translate(1080 0) scale(-1 1)"' : '',
  )

/** Farzana on the roof, the evening behind her. */
export const selfieFarzana = (): Drawing => {
  const d = new Drawing(1080, 1440, 111)
  const { random } = d
  const face = faceOf(103)
  // The two skylines stand on 1060 and 1180; the lower one is darker and comes second, so it reads
  // as the nearer row. The cord is stroked after the flags and hides their upper edges. Flag 12
  // starts at x 1056 and is 44 wide, so the row runs out past the right edge instead of stopping
  // inside the picture.
  d.add(
    d.fill(
      d.linear([
        [0, '#5f8fc9'],
        [0.34, '#f7c9a0'],
        [0.56, '#ff9f7a'],
        [0.7, '#c9687f'],
      ]),
    ),
    d.clouds([0, -60, 1080, 760], '#fff0e0', { density: 0.52, stretch: 3, scale: 0.003, seed: 31 }),
    d.glow(900, 560, 620, '#ffe2a0', 0.95),
    group(
      [
        circle(900, 566, 62, '#fff8dc'),
        group(skyline(random, 1080, 1060, [150, 390], '#a8607c', '#ffd9a0'), 'opacity=".85"'),
        skyline(random, 1080, 1180, [90, 300], '#7a4470', '#ffd08a'),
        ...times(13, (index) =>
          path(
            `M${index * 88} ${420 + Math.sin(index / 2) * 30}l44 6l-24 44Z`,
            ['#e0483e', '#ffc93f', '#2f9a8a', '#f4f4f4', '#e0608f'][index % 5] as string,
          ),
        ),
        stroke('M-20 410C300 470 700 380 1100 430', '#fff4dc', 4),
      ],
      `filter="${d.blur(5)}"`,
    ),
    group(
      times(16, () =>
        circle(
          random.between(0, 1080),
          random.between(700, 1250),
          random.between(16, 50),
          '#ffd9a0',
          `opacity="${random.between(0.12, 0.36).toFixed(2)}"`,
        ),
      ),
      `filter="${d.blur(4)}" style="mix-blend-mode:screen"`,
    ),
    group(
      place(bust(d, { ...face, mouth: 'laugh' }), -20, 370, 2.84, -4),
      `filter="${d.filter('<feDropShadow dx="0" dy="0" stdDeviation="26" flood-color="#ffdf9a" flood-opacity=".6"/>')}"`,
    ),
    arm(face.cloth, face.skin),
    d.glow(1060, 620, 640, '#ffdf9a', 0.5),
  )
  return d.finish(0.12, 0.32)
}

/** Tanvir at the edge of the field, seconds after the last ball. */
export const selfieTanvir = (): Drawing => {
  const d = new Drawing(1080, 1440, 121)
  const { random } = d
  const face = faceOf(102)
  // Here the arm gets flip -1, which maps x to 1080 - x: the shoulder end at 250 moves to 830 and
  // the hand leaves on the right. The field is laid after the trees and covers their feet, since
  // it begins at 780 and they stand at 790.
  d.add(
    d.fill(
      d.linear([
        [0, '#7fc0e6'],
        [0.4, '#dff0e0'],
        [0.52, '#f7efc0'],
      ]),
    ),
    d.clouds([0, -60, 1080, 620], '#ffffff', {
      density: 0.56,
      stretch: 2.4,
      scale: 0.0034,
      seed: 44,
    }),
    group(
      [
        group(skyline(random, 1080, 760, [60, 210], '#b9c4b4'), 'opacity=".8"'),
        ...times(11, () =>
          place(
            tree(random, '#5a4632', '#4f8f4a'),
            random.between(-20, 1100),
            790,
            random.between(0.9, 1.5),
          ),
        ),
        rect(
          0,
          780,
          1080,
          700,
          d.linear([
            [0, '#a8c95a'],
            [0.5, '#5f9a45'],
            [1, '#3a7038'],
          ]),
        ),
        path('M420 800L660 800L860 1440L220 1440Z', '#dcc08a'),
        stroke('M500 800L500 730M520 800L520 730M540 800L540 730', '#fff6dc', 9),
        ...times(7, (index) => {
          // Seven figures stand 150 apart, from 90 to 990, under the group's blur. Even indexes
          // wear green and odd ones white, which gives four against three.
          const x = 90 + index * 150
          return (
            ellipse(x, 850, 22, 46, index % 2 ? '#f4f4f4' : '#2f7a4c') +
            circle(x, 790, 17, '#8d5a3b')
          )
        }),
      ],
      `filter="${d.blur(7)}"`,
    ),
    d.glow(140, 180, 640, '#fff6c8', 0.75),
    group(
      place(bust(d, { ...face, mouth: 'laugh' }), -30, 370, 2.84, 4),
      `filter="${d.filter('<feDropShadow dx="0" dy="0" stdDeviation="24" flood-color="#fff3c0" flood-opacity=".55"/>')}"`,
    ),
    arm(face.cloth, face.skin, -1),
  )
  return d.finish(0.12, 0.3)
}
