/*
 * Draws a numbered set of 200 by 200 PNG stickers on a transparent ground. Each entry of the list
 * is a function that returns SVG markup, and small helpers build shapes that recur, such as speech
 * bubbles and books. The loop at the end gives each function a fresh Drawing, shrinks the result
 * and adds a shadow, then shows the printed SVG in one shared Chromium page and takes a
 * screenshot. An entry's place in the list alone decides its file name.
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
  rect,
  path as shape,
  stroke,
  times,
} from './drawing'
import { heart, mood, star } from './moods'
import { kite } from './photos/kites'
import { boat, cup, rickshaw, umbrella } from './props'
import { show, withPage } from './render'

/** `npx tsx scripts/media/stickers.ts` draws the stickers of the photo editor, numbers 10 to 82. */
const folder = path.join(__dirname, '../../backend/media/files/stickers')
/**
 * Returns markup in a 200 by 200 space. The Drawing is passed in because gradients have to be made
 * on the same Drawing that is printed later; plain shapes ignore it.
 */
type Sticker = (d: Drawing) => string

/**
 * Builds a sticker from two nested outlines: the white one is painted first and the smaller
 * coloured one over it, which leaves a white border. The baseline moves down with the letter size
 * to keep the text near the middle: size 50 gives 88 + 16 = 104, size 38 about 100. Nothing
 * measures or wraps the text, so a longer phrase needs a smaller size, as the calls below show
 * with 64 for the shortest and 38 for the longest. The text enters the markup as it stands, so a <
 * or & in it would be read as markup.
 */
const bubble =
  (text: string, ground: string, letters: string, size = 52): Sticker =>
  () =>
    group([
      shape(
        'M22 34C60 14 140 14 178 34C198 64 198 110 178 136C156 150 132 154 108 154L78 186L80 153C58 152 38 146 22 136C2 110 2 64 22 34Z',
        '#ffffff',
      ),
      shape(
        'M28 42C64 24 136 24 172 42C188 68 188 106 172 130C150 142 128 146 104 146L88 162L88 146C64 145 44 140 28 130C12 106 12 68 28 42Z',
        ground,
      ),
      `<text x="100" y="${88 + size * 0.32}" text-anchor="middle" font-size="${size}" font-weight="700" font-family="Noto Sans Bengali, Lohit Bengali, Roboto" fill="${letters}">${text}</text>`,
    ])

/**
 * Takes the whole hand as one closed path, so that a single outline runs around all the fingers.
 * The round joins soften the corners where two fingers meet.
 */
const hand = (fingers: string): string =>
  group([shape(fingers, '#ffc14a', 'stroke="#b8741a" stroke-width="6" stroke-linejoin="round"')])

/**
 * The order of painting matters: the arms and the bridge come first so that the rims cover their
 * joints, and the white shine comes last to lie on top of the lenses. The lens colour carries its
 * own opacity in its last two hex digits: 44 lets most of the picture behind show through, 99
 * covers 60 percent. The lenses are centred at 62 and 138, 38 to each side of the middle.
 */
const glasses = (lens: string, rim: string): string =>
  group([
    stroke('M14 86L40 92M186 86L160 92M88 92Q100 82 112 92', rim, 9),
    circle(62, 98, 33, lens, `stroke="${rim}" stroke-width="9"`),
    circle(138, 98, 33, lens, `stroke="${rim}" stroke-width="9"`),
    stroke('M44 92Q50 78 62 76M120 92Q126 78 138 76', '#ffffff', 5, 'opacity=".7"'),
  ])

/**
 * Returns three rectangles joined as a string, with x and y as the top left corner of the cover.
 * The page block spans x + 112 to x + 130, so it ends flush with the cover's right edge. The stack
 * below places books 34 apart, which leaves 4 between covers 30 high.
 */
const book = (x: number, y: number, colour: string): string =>
  rect(x, y, 130, 30, colour, 'rx="5"') +
  rect(x + 112, y + 5, 18, 20, '#fff6e0') +
  rect(x + 14, y, 7, 30, '#ffffff', 'opacity=".5"')

/**
 * The order is part of the result: the first entry becomes image 10 and the last image 82, so an
 * entry added or removed in the middle renames all that follow, while one added at the end leaves
 * the others alone. Within an entry, later shapes cover earlier ones. The rainbow shows how an
 * index shapes a drawing: its first band runs from x 14 to 186 with radii 86 and 110, and each
 * next band is 9 smaller on both sides. As the strokes are 11 wide, neighbours overlap and leave
 * no gaps.
 */
const stickers: Sticker[] = [
  (d) => mood(d, 'wink', 'tongue'),
  (d) => mood(d, 'open', 'smile', ['blush']),
  (d) => mood(d, 'happy', 'laugh'),
  (d) => mood(d, 'happy', 'laugh', ['tears']),
  (d) => mood(d, 'open', 'grin'),
  (d) => mood(d, 'hearts', 'grin', ['blush']),
  (d) => mood(d, 'stars', 'grin'),
  (d) => mood(d, 'wink', 'kiss', ['hearts']),
  (d) => mood(d, 'sad', 'sad', ['tear']),
  (d) => mood(d, 'shut', 'laugh', ['tears'], 'blue'),
  (d) => mood(d, 'wide', 'o'),
  (d) => mood(d, 'angry', 'flat', ['steam'], 'red'),
  (d) => mood(d, 'happy', 'grin', ['partyHat']),
  (d) => mood(d, 'shut', 'smile', ['sleep']),
  (d) => mood(d, 'up', 'flat'),
  (d) => mood(d, 'open', 'teeth', ['sweat']),
  (d) => mood(d, 'cross', 'wave', [], 'green'),
  (d) => mood(d, 'sad', 'wave', ['thermometer']),
  (d) => mood(d, 'open', 'flat', ['hand']),
  (d) => mood(d, 'angry', 'teeth'),
  (d) => mood(d, 'angry', 'grin', ['horns'], 'red'),
  (d) => mood(d, 'happy', 'smile', ['topi']),
  (d) => mood(d, 'open', 'smile', ['tip', 'flower']),
  (d) => mood(d, 'open', 'flat', ['moustache']),
  (d) => mood(d, 'shades', 'smile'),
  (d) => mood(d, 'shades', 'grin', ['crown']),
  (d) => mood(d, 'wide', 'laugh', ['sweat']),
  (d) => mood(d, 'happy', 'tongue', ['blush']),
  (d) => mood(d, 'shut', 'kiss', ['blush', 'hearts']),
  () =>
    hand(
      'M70 176L62 100L34 92C20 88 22 68 38 68L78 74L96 26C102 10 126 14 124 34L114 74L158 76C172 78 174 96 160 100C174 104 172 122 158 124C168 130 164 146 150 146C156 156 150 168 136 168L92 176Z',
    ),
  () =>
    hand(
      'M74 190L70 126L36 92C26 80 40 64 54 76L74 92L62 34C60 16 82 12 88 28L102 82L110 26C114 10 134 14 132 32L128 88L146 50C154 36 172 46 166 62L144 132L138 190Z',
    ),
  () =>
    hand(
      'M60 190L54 120L40 96C34 82 50 74 60 86L72 104L70 24C70 8 92 8 92 24L94 92L116 22C122 6 142 14 136 30L116 98C136 88 156 96 150 114L132 150L126 190Z',
    ),
  () =>
    group([
      heart(100, 96, 76, '#ffffff'),
      heart(100, 96, 66),
      ellipse(66, 62, 18, 10, '#ffffff', 'opacity=".5" transform="rotate(-36 66 62)"'),
    ]),
  () =>
    group([
      heart(100, 96, 76, '#ffffff'),
      heart(100, 96, 66, '#2f9a5a'),
      circle(100, 88, 26, '#e0303a'),
    ]),
  () =>
    group([
      heart(70, 76, 48, '#ffffff'),
      heart(134, 120, 44, '#ffffff'),
      heart(70, 76, 41, '#ff5a8a'),
      heart(134, 120, 37, '#e8304a'),
    ]),
  () => group([star(100, 104, 96, '#ffffff'), star(100, 104, 82), star(94, 94, 34, '#fff3a0')]),
  () =>
    group(
      times(7, (index) =>
        shape(
          `M${14 + index * 9} 176A${86 - index * 9} ${110 - index * 9} 0 0 1 ${186 - index * 9} 176`,
          'none',
          `stroke="${['#e0303a', '#ff8a1f', '#ffd21f', '#4fb04a', '#2f9ad0', '#4f5fc9', '#9a4fc0'][index]}" stroke-width="11"`,
        ),
      ),
    ),
  () =>
    group([
      shape(
        'M100 20C130 70 160 104 160 138C160 172 132 192 100 192C68 192 40 172 40 138C40 104 70 70 100 20Z',
        '#4fb0f0',
      ),
      shape('M62 138C62 116 74 98 84 84C82 112 78 132 82 152C70 156 62 150 62 138Z', '#dff2ff'),
    ]),
  (d) => mood(d, 'happy', 'smile', ['halo', 'blush']),
  () =>
    group([
      shape(
        'M24 150L8 50L62 92L100 26L138 92L192 50L176 150Q100 128 24 150Z',
        '#ffc21f',
        'stroke="#c9820f" stroke-width="6" stroke-linejoin="round"',
      ),
      circle(100, 108, 13, '#e8305a'),
      circle(52, 116, 9, '#4fb0f0'),
      circle(148, 116, 9, '#4fb0f0'),
    ]),
  () =>
    group([
      shape('M22 150L38 40C62 50 78 74 84 104ZM178 150L162 40C138 50 122 74 116 104Z', '#e8924a'),
      shape('M38 132L46 68C58 78 66 92 70 106ZM162 132L154 68C142 78 134 92 130 106Z', '#ffc0b0'),
    ]),
  () =>
    group([
      shape(
        'M66 170C40 120 40 40 62 12C88 30 92 120 86 166ZM134 170C160 120 160 40 138 12C112 30 108 120 114 166Z',
        '#f4f0f2',
      ),
      shape(
        'M70 150C54 110 56 56 64 36C78 56 80 112 78 146ZM130 150C146 110 144 56 136 36C122 56 120 112 122 146Z',
        '#ffb0c4',
      ),
    ]),
  () =>
    group(
      times(9, (index) => {
        // Sets nine flowers along an arch. Index 0 sits at x 18, y 124, index 4 at the top with x
        // 100, y 62, and index 8 at x 182, y 124. Dividing by 8, not 9, makes the last flower end
        // at the same height as the first.
        const [x, y] = [18 + index * 20.5, 124 - Math.sin((index / 8) * Math.PI) * 62]
        // The remainder is 0, 1 or 2, so the lookup finds a colour and the cast holds.
        const colour = ['#ff7a1f', '#ffc21f', '#e8305a'][index % 3] as string
        // Six petals stand 11 from the centre, 1.047 radians or about 60 degrees apart. With a
        // radius of 9 they overlap, and the alternating lighter tint keeps them distinct. The join
        // is needed because adding a string to an array would put commas between the petals. The
        // yellow middle is added last to cover the inner ends.
        return (
          times(6, (petal) =>
            circle(
              x + Math.cos(petal * 1.047) * 11,
              y + Math.sin(petal * 1.047) * 11,
              9,
              petal % 2 ? colour : blend(colour, '#ffffff', 0.25),
            ),
          ).join('') + circle(x, y, 7, '#fff3a0')
        )
      }),
    ),
  () =>
    group([
      shape('M40 150L104 8L164 146Q102 118 40 150Z', '#e8305a'),
      shape('M62 102L126 60L138 86L52 124Z', '#ffd21f'),
      circle(104, 14, 16, '#4fb0f0'),
      ...times(9, (index) =>
        circle(
          56 + index * 13,
          140 - Math.sin((index / 8) * 3.14) * 18,
          9,
          index % 2 ? '#ffffff' : '#5ac86a',
        ),
      ),
    ]),
  () =>
    group([
      stroke('M6 78L30 84M194 78L170 84', '#12141f', 10),
      shape(
        'M22 64L178 64L174 92C168 128 114 130 108 92Q100 86 92 92C86 130 32 128 26 92Z',
        '#12141f',
      ),
      shape(
        'M38 72L70 72L50 108C40 100 38 88 38 72ZM122 72L154 72L134 110C124 102 122 90 122 72Z',
        '#5a75b0',
        'opacity=".75"',
      ),
    ]),
  () => glasses('#ffffff44', '#c2354a'),
  () => glasses('#ff9a4a99', '#f2b52c'),
  () =>
    shape(
      'M100 92C76 68 30 74 8 108C40 126 78 120 100 104C122 120 160 126 192 108C170 74 124 68 100 92Z',
      '#2a1a14',
    ),
  () =>
    group([
      shape(
        'M20 60C24 150 60 190 100 192C140 190 176 150 180 60C160 104 134 112 100 100C66 112 40 104 20 60Z',
        '#3a2418',
      ),
      stroke('M78 122Q100 136 122 122', '#c25a5a', 9),
    ]),
  () =>
    group([
      shape(
        'M26 130C20 60 56 24 100 24C144 24 180 60 174 130C130 108 70 108 26 130Z',
        '#ffffff',
        'stroke="#c9b99a" stroke-width="5"',
      ),
      stroke('M46 84C80 68 120 68 154 84M30 118C74 96 126 96 170 118', '#c9b99a', 5),
    ]),
  () => group([circle(100, 100, 44, '#d9203a'), circle(88, 86, 11, '#ff8a9a')]),
  (d) =>
    group([
      ...times(3, (index) => stroke(`M${74 + index * 26} 66q-12 -16 0 -30t0 -28`, '#c9d3da', 7)),
      shape(
        'M16 92L184 92C182 150 146 184 100 184C54 184 18 150 16 92Z',
        d.linear([
          [0, '#f2703a'],
          [1, '#b8342f'],
        ]),
      ),
      shape('M16 92C46 66 154 66 184 92Z', '#fff0c0'),
      stroke('M38 120L162 120', '#ffe0a0', 8),
    ]),
  () =>
    group([
      shape(
        'M100 10C134 68 166 100 166 136C166 172 136 192 100 192C64 192 34 172 34 136C34 100 66 68 100 10Z',
        '#e0303a',
      ),
      shape('M60 136C60 114 72 96 84 80C80 110 76 130 82 152C70 156 60 150 60 136Z', '#ff9a9a'),
      stroke('M112 132L152 132M132 112L132 152', '#ffffff', 11),
    ]),
  () =>
    group([
      shape(
        'M100 22C40 22 8 66 12 112C16 158 60 184 96 176C116 170 104 148 116 138C132 126 168 150 184 118C200 76 158 22 100 22Z',
        '#d9a05a',
        'stroke="#8f5f2a" stroke-width="5"',
      ),
      circle(58, 72, 15, '#e0303a'),
      circle(102, 54, 15, '#ffc21f'),
      circle(146, 74, 15, '#2f9a5a'),
      circle(46, 118, 15, '#2f6fd0'),
      circle(80, 150, 12, '#ffffff'),
    ]),
  () =>
    group([
      place(
        [
          rect(-19, -132, 38, 104, '#e8c07a', 'rx="10"'),
          rect(-7, -30, 14, 50, '#2f6fb0', 'rx="6"'),
          rect(6, -126, 10, 92, '#b98a4a'),
        ],
        78,
        166,
        1,
        -24,
      ),
      circle(150, 132, 33, '#d02a2a'),
      stroke(
        'M128 112Q154 128 148 164M136 106Q164 122 160 160',
        '#ffffff',
        4,
        'stroke-dasharray="6 5"',
      ),
    ]),
  () =>
    group([
      circle(148, 48, 30, '#ffc21f'),
      place(boat({ wood: '#a8603a', sail: '#e0483e' }), 92, 134, 0.5),
      stroke(
        'M10 160q15 -12 30 0t30 0t30 0t30 0t30 0t30 0M26 180q15 -12 30 0t30 0t30 0t30 0',
        '#2f9ad0',
        9,
      ),
    ]),
  () =>
    group([
      book(26, 152, '#2f7a5a'),
      book(40, 118, '#e0922f'),
      book(22, 84, '#c2354a'),
      shape(
        'M30 76C54 56 84 56 98 70C112 56 142 56 166 76L166 30C142 12 112 14 98 30C84 14 54 12 30 30Z',
        '#ffffff',
        'stroke="#8a94a8" stroke-width="5"',
      ),
      stroke(
        'M98 30L98 70M46 38Q66 30 84 40M46 52Q66 44 84 54M112 40Q132 30 150 38M112 54Q132 44 150 52',
        '#8a94a8',
        4,
      ),
    ]),
  () =>
    group([
      circle(100, 100, 88, '#ffffff'),
      circle(100, 100, 78, 'none', 'stroke="#d9202f" stroke-width="18"'),
      '<text x="100" y="124" text-anchor="middle" font-size="66" font-weight="700" font-family="Roboto" fill="#1d2233">18+</text>',
    ]),
  () =>
    group([
      shape(
        'M70 30C84 50 116 50 130 30L184 60L162 102L144 94L144 182L56 182L56 94L38 102L16 60Z',
        '#2f8fae',
        'stroke="#1d5f7a" stroke-width="5"',
      ),
      stroke('M70 30C84 50 116 50 130 30', '#dff2ff', 6),
      shape('M100 84l9 18l20 3l-14 14l3 20l-18 -9l-18 9l3 -20l-14 -14l20 -3Z', '#ffd24a'),
    ]),
  bubble('দারুণ!', '#e0303a', '#fff3a0', 50),
  bubble('হাহাহা', '#ffc21f', '#7a1f28', 50),
  bubble('বাহ্‌!', '#2f9a5a', '#ffffff', 60),
  bubble('ইশ!', '#6a4fc0', '#ffe0a0', 64),
  bubble('ওরে বাবা', '#ff7a1f', '#ffffff', 40),
  bubble('চা খাবো', '#a8603a', '#fff0d0', 42),
  bubble('ঘুম পাচ্ছে', '#2f4f9a', '#d0e4ff', 38),
  () =>
    place(
      rickshaw({
        hood: '#e0303a',
        body: '#1f8f7a',
        trim: '#ffc21f',
        puller: { skin: '#8d5a3b', top: '#f4f0e0', bottom: '#2f4f8a', hair: '#1d1716' },
      }),
      92,
      162,
      0.66,
    ),
  () =>
    group([
      place(cup('#f4f7fb'), 92, 180, 1.7),
      ...times(3, (index) => stroke(`M${72 + index * 20} 62q-10 -14 0 -26t0 -24`, '#c9d3da', 7)),
    ]),
  (d) =>
    group([
      shape(
        'M66 40C120 12 178 62 172 116C166 164 122 194 80 182C56 176 50 164 38 158C42 138 24 122 26 92C28 66 44 50 66 40Z',
        d.radial(
          [
            [0, '#fff08a'],
            [0.6, '#ffc02f'],
            [1, '#f0702c'],
          ],
          0.36,
          0.32,
          0.75,
        ),
      ),
      stroke('M70 40L64 18', '#7a5a2a', 8),
      shape('M66 22C90 0 128 4 144 20C118 34 88 36 66 22Z', '#3f9a45'),
    ]),
  () =>
    group([
      shape(
        'M18 100C50 54 118 50 152 88L190 62L182 100L190 138L152 112C118 150 50 146 18 100Z',
        '#b9c9da',
        'stroke="#5f7a96" stroke-width="5"',
      ),
      circle(48, 92, 7, '#1d2233'),
      stroke('M70 78Q82 100 70 122M92 76Q104 100 92 124M114 78Q124 100 114 122', '#7a94ae', 5),
      shape('M84 62L112 40L120 66Z', '#7a94ae'),
    ]),
  () =>
    group([
      circle(100, 104, 82, '#f29a32'),
      circle(36, 40, 23, '#f29a32'),
      circle(164, 40, 23, '#f29a32'),
      circle(36, 40, 11, '#4a2414'),
      circle(164, 40, 11, '#4a2414'),
      ellipse(100, 138, 46, 34, '#fff3dc'),
      ellipse(72, 92, 11, 14, '#2a1a14'),
      ellipse(128, 92, 11, 14, '#2a1a14'),
      circle(76, 87, 4, '#fff'),
      circle(132, 87, 4, '#fff'),
      shape('M86 118L114 118L100 132Z', '#d9506a'),
      stroke('M100 132L100 144M82 148Q92 156 100 144Q108 156 118 148', '#2a1a14', 5),
      stroke(
        'M100 26L100 56M78 30L84 54M122 30L116 54M22 92L46 98M20 114L44 114M178 92L154 98M180 114L156 114',
        '#2a1a14',
        9,
      ),
    ]),
  () => place(kite('#2f6fd0', '#ffc21f', true, 0), 104, 72, 1.06, 14),
  () => place(umbrella('#e0303a'), 100, 168, 2.1),
]

// One browser serves all the stickers. If one of them fails, the loop stops and withPage still
// closes the browser; the pictures saved before it stay.
withPage(async (page) => {
  await mkdir(folder, { recursive: true })
  // The stickers share one page, so they must go one at a time: the next show would replace the
  // content before a pending screenshot was taken.
  for (const [index, draw] of stickers.entries()) {
    // A fresh Drawing for each sticker keeps the shapes and gradients of one out of the next.
    const d = new Drawing(200, 200, index + 1)
    // The shadow falls 3 down and is blurred, so it needs free room around the sticker, above all
    // below it.
    const lift = d.filter(
      '<feDropShadow dx="0" dy="3" stdDeviation="2.4" flood-color="#1a1030" flood-opacity=".35"/>',
    )
    // Scaling by .86 turns 200 into 172, so the drawing spans 14 to 186 across and 16 to 188 down.
    // That leaves 14 at the sides and 12 at the bottom for the shadow. The filter sits on the
    // outer group, so its sizes are not scaled and the sticker casts one shadow as a whole instead
    // of one for each shape.
    d.add(group(`<g transform="translate(14 16) scale(.86)">${draw(d)}</g>`, `filter="${lift}"`))
    // The Drawing is turned into text only now, after draw and add have put everything into it.
    await show(page, 200, 200, String(d))
    // Without omitBackground Chromium would paint white behind the page, and the transparent
    // ground set by show would be lost. Index 0 is saved as "image 10.png"; a file of that name
    // from an earlier run is replaced.
    await page.screenshot({
      path: path.join(folder, `image ${index + 10}.png`),
      omitBackground: true,
    })
  }
})
