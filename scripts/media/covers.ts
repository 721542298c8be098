import path from 'node:path'
import { circle, Drawing, ellipse, group, rect, path as shape, stroke, times } from './drawing'
import { show, withPage } from './render'

/** `npx tsx scripts/media/covers.ts` draws what stands for a sound or a film without a picture. */
const media = path.join(__dirname, '../../backend/media/files')

const sound = (): Drawing => {
  const d = new Drawing(300, 300, 3)
  return d.add(
    d.fill('#8a4fd0'),
    circle(150, 150, 128, '#9f62dd'),
    circle(150, 150, 92, '#b87be8'),
    ...times(15, (index) => {
      const height = 20 + Math.abs(Math.sin(index * 1.7)) * 66
      return rect(30 + index * 16.4, 246 - height / 2, 9, height, '#ffffff', 'rx="4" opacity=".25"')
    }),
    stroke('M122 190L122 98L198 82L198 174', '#ffffff', 13),
    ellipse(105, 192, 24, 18, '#ffffff', 'transform="rotate(-18 105 192)"'),
    ellipse(181, 176, 24, 18, '#ffffff', 'transform="rotate(-18 181 176)"'),
    shape('M122 98L198 82L198 108L122 124Z', '#ffffff'),
  )
}

const film = (): Drawing => {
  const d = new Drawing(540, 960, 4)
  return d.add(
    d.fill(
      d.linear(
        [
          [0, '#1f6f8f'],
          [0.5, '#5f4fa0'],
          [1, '#d9627a'],
        ],
        70,
      ),
    ),
    d.glow(140, 180, 520, '#ffffff', 0.3),
    ...[0, 500].map((x) =>
      group([
        rect(x, 0, 40, 960, '#12142a', 'opacity=".55"'),
        ...times(16, (index) =>
          rect(x + 10, 18 + index * 60, 20, 28, '#ffffff', 'rx="5" opacity=".7"'),
        ),
      ]),
    ),
    circle(270, 480, 84, '#ffffff', 'opacity=".2"'),
    shape(
      'M244 430C240 426 234 430 234 436L234 524C234 530 240 534 246 530L324 486C330 483 330 477 324 474Z',
      '#ffffff',
    ),
  )
}

withPage(async (page) => {
  await show(page, 300, 300, String(sound()))
  await page.screenshot({ path: path.join(media, 'sounds/unnamed.png') })
  await show(page, 540, 960, String(film()))
  await page.screenshot({ path: path.join(media, 'clips/still.jpg'), type: 'jpeg', quality: 78 })
})
