/*
 * Draws short looping pictures and packs each as two GIF files. A scene is a function that turns a
 * share of the loop into SVG parts; the loop at the end calls it once for each frame, shows the
 * result in a browser page and saves a screenshot. When the frames of a scene are complete, pack
 * hands them to ffmpeg, and the folder that held them is removed. Scenes keep no state, so a frame
 * depends only on its turn. The drawing helper path is called shape here because path is the Node
 * module.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import {
  blend,
  circle,
  Drawing,
  ellipse,
  group,
  place,
  Random,
  rect,
  path as shape,
  stroke,
  times,
} from './drawing'
import { bust, type Face } from './faces'
import { heart, mood, star } from './moods'
import { faceOf } from './people'
import { cup, rickshaw } from './props'
import { show, withPage } from './render'

/** `npx tsx scripts/media/gifs.ts [name …]` draws the moving pictures. Needs ffmpeg. */
const folder = path.join(__dirname, '../../backend/media/files/gifs')
const size = 240
/**
 * At the 12 frames a second set in pack, 14 frames last about 1.17 seconds.
 */
const frames = 14

/** One round of a moving picture; `turn` goes from 0 to 1 and then begins anew. */
type Scene = (d: Drawing, turn: number) => (string | string[])[]

/**
 * With a whole number for times_ the value at turn 1 equals that at turn 0, so the movement closes
 * without a jump. Taking the absolute value doubles the beats: one round then gives two bumps.
 */
const wave = (turn: number, times_ = 1, shift = 0) =>
  Math.sin((turn * times_ + shift) * Math.PI * 2)
/**
 * The outline is painted before the fill, so its 7 units do not eat into the letters. The words go
 * into the markup as they are, so they must not hold signs such as < or &. The chokka scene
 * replaces the x given here, so the two must be changed together.
 */
const text = (
  words: string,
  y: number,
  fontSize: number,
  fill: string,
  edge: string,
  extra = '',
): string =>
  `<text x="120" y="${y}" text-anchor="middle" font-size="${fontSize}" font-weight="700" font-family="Noto Sans Bengali, Lohit Bengali, Roboto" fill="${fill}" stroke="${edge}" stroke-width="7" paint-order="stroke" stroke-linejoin="round" ${extra}>${words}</text>`
/**
 * The changes are laid over a copy of the face, so the same person can look different in another
 * scene.
 */
const person = (
  d: Drawing,
  number: number,
  changes: Partial<Face>,
  x: number,
  y: number,
  scale: number,
  turn = 0,
) => place(bust(d, { ...faceOf(number), ...changes }), x, y, scale, turn)

/**
 * The key is both the name asked for on the command line and the name of the file.
 */
const scenes: Record<string, Scene> = {
  dhonnobad: (d, turn) => {
    // Only the upper half of the wave counts: the bow is deepest, 12 units, at turn 0.25 and rests
    // from 0.5 on. Face and hands both add it, which keeps them together. The rays turn by 0.628,
    // one ray's distance, in a round, so the end fits the start.
    const bow = Math.max(0, wave(turn)) * 12
    return [
      d.fill('#1f8f86'),
      ...times(10, (index) =>
        shape(
          `M120 130L${120 + Math.cos(index * 0.628 + turn * 0.628) * 260} ${130 + Math.sin(index * 0.628 + turn * 0.628) * 260}L${120 + Math.cos(index * 0.628 + 0.3 + turn * 0.628) * 260} ${130 + Math.sin(index * 0.628 + 0.3 + turn * 0.628) * 260}Z`,
          '#2aa398',
        ),
      ),
      person(d, 101, {}, 34, 12 + bow, 0.43),
      shape(
        `M104 ${196 + bow}C102 ${166 + bow} 110 ${146 + bow} 119 ${136 + bow}C130 ${146 + bow} 138 ${166 + bow} 136 ${196 + bow}Z`,
        '#c68a5e',
        'stroke="#8f5a38" stroke-width="3"',
      ),
      text('ধন্যবাদ', 228, 38, '#ffffff', '#c2356a'),
    ]
  },
  laughing: (d, turn) => [
    d.fill('#ffc93f'),
    person(
      d,
      102,
      { mouth: 'laugh' },
      26 + wave(turn, 4) * 4,
      18 + Math.abs(wave(turn, 2)) * 8,
      0.47,
      wave(turn, 2) * 5,
    ),
    ...times(4, (index) => {
      // Each tear flies twice in a round, and the quarter steps spread the four over the flight.
      // It leaves at height 96, is at 82 halfway and falls to about 136, shrinking from 6 to 3.
      const flight = (turn * 2 + index / 4) % 1
      const side = index % 2 ? 1 : -1
      return circle(
        120 + side * (44 + flight * 70),
        96 - Math.sin(flight * 3.14) * 34 + flight * 40,
        6 - flight * 3,
        '#4fb0f0',
      )
    }),
    text('হা হা হা!', 226 + wave(turn, 4) * 3, 38, '#e0303a', '#ffffff'),
  ],
  clapping: (d, turn) => {
    // The hands meet at turn 0 and 0.5, so there are two claps in a round. The rays need a gap
    // below 14, which only frames 0 and 7 have: a frame earlier or later the gap is already about
    // 17.
    const gap = Math.abs(wave(turn, 1)) * 40
    // One outline serves for both hands; the second is placed with scale -1 and the opposite tilt.
    const palm =
      'M-14 76C-34 60 -40 20 -34 -8C-32 -20 -18 -20 -16 -8L-12 -46C-10 -60 6 -60 6 -46L8 -54C10 -66 24 -64 24 -52L24 -40C26 -50 40 -48 38 -36L36 20C36 50 26 70 14 78Z'
    return [
      d.fill('#5f4fc0'),
      ...(gap < 14
        ? times(10, (index) =>
            stroke(
              `M${120 + Math.cos(index * 0.628) * 78} ${104 + Math.sin(index * 0.628) * 78}L${120 + Math.cos(index * 0.628) * 106} ${104 + Math.sin(index * 0.628) * 106}`,
              '#ffd21f',
              8,
            ),
          )
        : []),
      place(shape(palm, '#d49c70', 'stroke="#8f5a38" stroke-width="4"'), 92 - gap, 112, 1, 16),
      place(shape(palm, '#c68a5e', 'stroke="#8f5a38" stroke-width="4"'), 148 + gap, 112, -1, -16),
      text('সাবাশ!', 226, 42, '#ffffff', '#2f2478'),
    ]
  },
  heart: (d, turn) => {
    // Two beats in a round, each up to 1.14 times the size. The heart is drawn around 0, 0, so it
    // grows from its middle.
    const beat = 1 + Math.max(0, wave(turn, 2)) * 0.14
    return [
      d.fill('#ffd0dc'),
      ...times(9, (index) => {
        // The small hearts start at 250 and end at -20, both outside the picture of 240, so their
        // return to the bottom is not seen.
        const rise = (turn + index / 9) % 1
        return heart(
          28 + ((index * 67) % 190),
          250 - rise * 270,
          10 + (index % 3) * 4,
          index % 2 ? '#ff7fa0' : '#ffffff',
        )
      }),
      place(
        [
          heart(0, 0, 62, '#ffffff'),
          heart(0, 0, 55, '#e8304a'),
          ellipse(-30, -28, 13, 8, '#ff9aac', 'transform="rotate(-36 -30 -28)"'),
        ],
        120,
        112,
        beat,
      ),
      text('ভালোবাসা', 226, 36, '#ffffff', '#c2203a'),
    ]
  },
  'cat-wave': (d, turn) => {
    const fur = '#f09a45'
    // The arm turns about the shoulder at 162, 190, between -8 and 36 degrees. It comes before the
    // head in the list, so the head covers it where they meet. The head tilts 5 degrees to each
    // side about 120, 160.
    return [
      d.fill('#4fb0a0'),
      circle(120, 250, 110, '#3f9a8c'),
      shape('M70 240C66 190 84 156 120 156C156 156 174 190 170 240Z', fur),
      shape('M98 240C98 200 106 178 120 178C134 178 142 200 142 240Z', '#fff0d9'),
      place(
        [
          stroke('M0 0C12 -22 14 -42 10 -60', fur, 27),
          circle(10, -64, 17, fur),
          circle(10, -64, 8, '#f7b7a0'),
        ],
        162,
        190,
        1,
        14 + wave(turn, 2) * 22,
      ),
      group(
        [
          shape(
            'M66 104C60 70 62 46 70 30C88 40 100 52 106 60L134 60C140 52 152 40 170 30C178 46 180 70 174 104C178 146 152 164 120 164C88 164 62 146 66 104Z',
            fur,
          ),
          shape('M76 46C86 54 92 60 96 66L78 82ZM164 46C154 54 148 60 144 66L162 82Z', '#f7b7a0'),
          stroke(
            'M120 62L120 82M108 64L110 80M132 64L130 80M68 110L86 112M68 124L86 122M172 110L154 112M172 124L154 122',
            '#b8571c',
            5,
          ),
          ellipse(94, 106, 12, 14, '#2a1a14'),
          ellipse(146, 106, 12, 14, '#2a1a14'),
          circle(98, 101, 5, '#fff'),
          circle(150, 101, 5, '#fff'),
          ellipse(120, 134, 26, 18, '#fff0d9'),
          shape('M113 124L127 124L120 132Z', '#e8796a'),
          stroke('M120 132L120 138M110 140Q116 146 120 138Q124 146 130 140', '#6a3218', 3),
        ],
        `transform="rotate(${(wave(turn) * 5).toFixed(1)} 120 160)"`,
      ),
      text('হ্যালো!', 232, 38, '#ffffff', '#b8571c'),
    ]
  },
  'rain-cloud': (d, turn) => [
    d.fill('#5f86b8'),
    ...times(17, (index) => {
      // The drops fall twice in a round. Steps of 0.37 in time and 53 across scatter them without
      // chance, so they are the same in each frame. They begin at 118, behind the lower edge of
      // the cloud, which is drawn after them.
      const drop = (turn * 2 + index * 0.37) % 1
      const x = 46 + ((index * 53) % 150)
      return stroke(`M${x} ${118 + drop * 120}l-4 16`, '#d0e8ff', 5)
    }),
    place(
      [
        circle(-46, 4, 34, '#dfe8f2'),
        circle(44, 4, 37, '#dfe8f2'),
        circle(0, -18, 46, '#f4f8fc'),
        rect(-74, 0, 150, 40, '#dfe8f2', 'rx="20"'),
        ellipse(-20, 2, 7, 10, '#3a4a64'),
        ellipse(20, 2, 7, 10, '#3a4a64'),
        stroke('M-13 24Q0 14 13 24', '#3a4a64', 5),
        ellipse(-36, 14, 9, 5, '#f29aa8'),
        ellipse(36, 14, 9, 5, '#f29aa8'),
      ],
      120 + wave(turn) * 6,
      82,
      1.1,
    ),
    text('বৃষ্টি…', 228, 36, '#ffffff', '#2f4f7f'),
  ],
  'tea-steam': (d, turn) => [
    d.fill('#f2c98a'),
    rect(0, 176, 240, 64, '#a8663a'),
    ...times(4, (index) => {
      // The four wisps are a quarter of a round apart. Each thins from 9.5 to 1.5 while it rises
      // 22 units.
      const rise = (turn + index / 4) % 1
      const x = 92 + index * 15
      return stroke(`M${x} ${84 - rise * 22}c-12 -12 12 -20 0 -34`, '#ffffff', 8 * (1 - rise) + 1.5)
    }),
    place(cup('#f4f7fb', '#a85a2a'), 116, 190, 1.5),
    stroke('M78 134Q116 148 154 134', '#e0483e', 6),
    text('চা?', 232, 34, '#ffffff', '#7a3f1a'),
    star(198, 60, 16 + wave(turn, 2) * 3, '#ffffff'),
  ],
  // Adding 300 keeps the number before the remainder positive, since the remainder of a negative
  // number would be negative. A house 54 wide leaves at -60 and comes back at 300, both out of
  // sight. The road marks are 60 apart and move by 60, so each ends where its neighbour began. The
  // road is drawn after the houses and hides their feet.
  rickshaw: (d, turn) => [
    d.fill('#8fd0f0'),
    circle(196, 48, 24, '#ffe23a'),
    ...times(5, (index) =>
      rect(
        ((index * 72 - turn * 72 + 300) % 360) - 60,
        76 + (index % 3) * 14,
        54,
        100,
        ['#f2a06a', '#e0708f', '#7fb88a', '#f2c95a', '#9a8fd0'][index % 5] as string,
      ),
    ),
    rect(0, 170, 240, 70, '#5a6070'),
    ...times(6, (index) => rect(index * 60 - turn * 60, 206, 32, 6, '#f4f0e0')),
    place(
      rickshaw({
        hood: '#e0303a',
        body: '#1f8f7a',
        trim: '#ffc21f',
        turn: turn * 0.4488 * 2,
        puller: { skin: '#8d5a3b', top: '#f4f0e0', bottom: '#2f4f8a', hair: '#1d1716' },
        riders: [{ skin: '#c68a5e', top: '#ffb02e', bottom: '#7b3f78', hair: '#1d1716' }],
      }),
      112,
      196 + Math.abs(wave(turn, 2)) * -3,
      0.68,
    ),
    text('আসতেছি!', 46, 34, '#ffffff', '#c2203a'),
  ],
  chokka: (d, turn) => {
    // Red for the first seven frames, green for the other seven. The rays turn by 1.047, two of
    // their steps of 0.5236, so they fit again at the end. The word is moved to x 0 so that it
    // grows about its own middle.
    const flash = turn * 2 < 1
    return [
      d.fill(flash ? '#e0202f' : '#0f8a4a'),
      ...times(12, (index) =>
        shape(
          `M120 120L${120 + Math.cos(index * 0.5236 + turn * 1.047) * 240} ${120 + Math.sin(index * 0.5236 + turn * 1.047) * 240}L${120 + Math.cos(index * 0.5236 + 0.26 + turn * 1.047) * 240} ${120 + Math.sin(index * 0.5236 + 0.26 + turn * 1.047) * 240}Z`,
          flash ? '#f2404a' : '#1fa05c',
        ),
      ),
      place(
        text('ছক্কা!', 0, 68, '#ffe23a', '#3a0a14').replace('x="120"', 'x="0"'),
        120,
        140,
        1 + Math.abs(wave(turn, 1)) * 0.18,
        -6,
      ),
      circle(
        30 + turn * 180,
        190 - Math.sin(turn * 3.14) * 150,
        13,
        '#ffffff',
        'stroke="#c2202f" stroke-width="4"',
      ),
      text('6', 222, 44, '#ffffff', '#3a0a14'),
    ]
  },
  'moon-night': (d, turn) => [
    d.fill('#1d2558'),
    ...times(17, (index) =>
      star(
        16 + ((index * 61) % 214),
        16 + ((index * 37) % 150),
        4 + Math.abs(wave(turn, 1, index / 5)) * 5,
        '#ffe9a0',
      ),
    ),
    place(
      [
        shape(
          'M24 -64C-40 -64 -66 -10 -44 32C-22 74 44 76 66 36C34 48 0 32 -4 -6C-6 -32 6 -54 24 -64Z',
          '#ffd95a',
        ),
        stroke('M-38 2Q-30 10 -22 2', '#8f6a1a', 5),
        stroke('M-20 30Q-12 36 -6 30', '#8f6a1a', 4),
      ],
      122,
      92 + wave(turn) * 5,
      1.05,
      wave(turn) * 4,
    ),
    `<text x="${160 + turn * 20}" y="${70 - turn * 26}" font-size="${20 + turn * 10}" font-weight="700" font-family="Roboto" fill="#ffffff">z</text>`,
    text('শুভ রাত্রি', 218, 38, '#ffffff', '#4a4fa8'),
  ],
  party: (d, turn) => {
    // Made anew with the same seed for each frame, so each piece of confetti keeps its column,
    // colour and start. The order of the draws below is part of that: another draw in between
    // changes all that follow.
    const random = new Random(12)
    const confetti = times(30, () => {
      const [x, start, colour, tilt] = [
        random.between(0, 240),
        random.next(),
        random.pick(['#ffd21f', '#4fb0f0', '#ff7fa8', '#7fe08a', '#ffffff']),
        random.between(0, 180),
      ]
      // Runs from -16 to 254, so a piece is outside the picture when it jumps back to the top. It
      // makes one whole turn in a round.
      const y = ((start + turn) % 1) * 270 - 16
      return rect(
        x,
        y,
        9,
        6,
        colour,
        `transform="rotate(${(tilt + turn * 360).toFixed(0)} ${x.toFixed(0)} ${y.toFixed(0)})"`,
      )
    })
    // The hat is not part of the person. It stays on the head because both use the same jump and
    // tilt, so change these in both places.
    return [
      d.fill('#7a3fa8'),
      person(
        d,
        109,
        { mouth: 'laugh' },
        28,
        36 + Math.abs(wave(turn, 1)) * -10,
        0.46,
        wave(turn) * 6,
      ),
      place(
        [
          shape('M-30 0L0 -66L30 0Q0 -12 -30 0Z', '#ffd21f'),
          circle(0, -66, 9, '#ff5a8a'),
          stroke('M-20 -20L12 -38M-26 -6L20 -22', '#e0303a', 6),
        ],
        120 + wave(turn) * 9,
        50 + Math.abs(wave(turn, 1)) * -10,
        0.8,
        wave(turn) * 6,
      ),
      ...confetti,
      text('শুভ জন্মদিন!', 226, 33, '#ffffff', '#c2203a'),
    ]
  },
  wow: (d, turn) => {
    // The face is scaled from its corner, so it is also moved back to keep its middle still. At
    // swell 1.1 it starts at 32, and 100 times 0.88 brings the middle to 120 again.
    const swell = 1 + Math.abs(wave(turn, 1)) * 0.1
    return [
      d.fill('#ff8a3a'),
      ...times(3, (index) =>
        circle(
          120,
          106,
          40 + ((turn + index / 3) % 1) * 130,
          'none',
          `stroke="${blend('#ff8a3a', '#fff0a0', 0.6)}" stroke-width="9"`,
        ),
      ),
      place(mood(d, 'wide', 'o'), 120 - 80 * swell, 104 - 84 * swell, 0.8 * swell),
      text('ওয়াও!', 228, 44, '#ffffff', '#7a2fa0'),
    ]
  },
}

/**
 * The call waits for ffmpeg and throws if it fails. The pictures are scaled first, then split: one
 * copy yields a palette of the given number of colours, the other is painted with it. Without
 * dithering the flat areas stay flat. Loop 0 repeats for ever, and -y replaces an existing file.
 */
const pack = (from: string, to: string, width: number, colours: number) =>
  execFileSync('ffmpeg', [
    ...['-v', 'error', '-y', '-framerate', '12', '-i', path.join(from, '%d.png')],
    ...[
      '-vf',
      `scale=${width}:-1:flags=lanczos,split[a][b];[a]palettegen=max_colors=${colours}:reserve_transparent=0[p];[b][p]paletteuse=dither=none:diff_mode=rectangle`,
    ],
    ...['-loop', '0', to],
  ])

withPage(async (page) => {
  mkdirSync(folder, { recursive: true })
  // With no names given, all scenes are drawn. A name that is not in scenes draws nothing.
  const wanted = process.argv.slice(2)
  for (const [name, scene] of Object.entries(scenes)) {
    if (wanted.length > 0 && !wanted.includes(name)) continue
    const work = mkdtempSync(path.join(tmpdir(), 'gif-'))
    // The turn stops at 13/14 and never reaches 1, because that frame would be the first one again
    // and the loop would halt for a moment.
    for (let frame = 0; frame < frames; frame += 1) {
      const d = new Drawing(size, size, 1)
      d.add(...scene(d, frame / frames))
      // The page must show this frame before the screenshot. The files are numbered from 0, as the
      // %d.png in pack expects.
      await show(page, size, size, String(d))
      await page.screenshot({ path: path.join(work, `${frame}.png`) })
    }
    // Both files come from the same frames; the small one makes do with 32 colours.
    pack(work, path.join(folder, `${name}.gif`), size, 48)
    pack(work, path.join(folder, `${name}-small.gif`), 110, 32)
    // The frames may go only now, after both calls of pack have read them.
    rmSync(work, { recursive: true })
    console.log(name)
  }
})
