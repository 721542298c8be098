/*
 * Builds round faces as SVG text from ready-made parts. The tables of eyes, mouths and extras are
 * filled once, when the module loads, and mood picks from them by name and lays the parts over a
 * coloured disc. The parts share one field of 200 by 200, with the disc around 100, 104, so each
 * fits with the others without being moved. The tables use ink, heart and star while they are
 * filled, so these three must stand above them.
 */
import { circle, type Drawing, ellipse, group, path, stroke, times } from './drawing'

/**
 * Each name needs a drawing in the table eyes: its Record type makes the compiler refuse a missing
 * one.
 */
export type Eyes =
  | 'open'
  | 'happy'
  | 'wink'
  | 'hearts'
  | 'stars'
  | 'shut'
  | 'wide'
  | 'cross'
  | 'up'
  | 'shades'
  | 'angry'
  | 'sad'
/**
 * These names are the keys of mouths. A name such as sad may stand here and among the eyes,
 * because each table is looked up apart.
 */
export type Mouth =
  'smile' | 'grin' | 'tongue' | 'o' | 'sad' | 'flat' | 'kiss' | 'laugh' | 'teeth' | 'wave'
/**
 * A face takes a list of these, but only one pair of eyes and one mouth. The hearts here float
 * around the head; those in Eyes take the place of the eyes.
 */
export type Extra =
  | 'tears'
  | 'tear'
  | 'sweat'
  | 'blush'
  | 'halo'
  | 'partyHat'
  | 'sleep'
  | 'steam'
  | 'hearts'
  | 'topi'
  | 'crown'
  | 'tip'
  | 'thermometer'
  | 'flower'
  | 'moustache'
  | 'horns'
  | 'hand'

/**
 * One colour for the lines of both eyes and mouths, so that a face looks drawn with one pen.
 */
const ink = '#4a2a14'
/**
 * Two mirrored curves run from the tip at the bottom to the notch at the top and back. For size 10
 * at 0, 0 the tip is at 0, 9 and the notch at 0, -3.5. The outer control points lie 15 to each
 * side, but the curve only bends towards them and stays narrower.
 */
export const heart = (x: number, y: number, size: number, colour = '#e8304a', extra = ''): string =>
  path(
    `M${x} ${y + size * 0.9}C${x - size * 1.5} ${y - size * 0.1} ${x - size * 0.9} ${y - size} ${x} ${y - size * 0.35}C${x + size * 0.9} ${y - size} ${x + size * 1.5} ${y - size * 0.1} ${x} ${y + size * 0.9}Z`,
    colour,
    extra,
  )

/**
 * Ten corners a tenth of a circle apart, far and near by turns. The start at minus a quarter turn
 * points up, as y grows downwards. For size 10 at 0, 0 the first corner is 0, -10, and the one at
 * index 5 is 0, 4.5, straight below. Only index 0 counts as false, so only the first corner gets M
 * and the others L.
 */
export const star = (x: number, y: number, size: number, colour = '#ffc21f', extra = ''): string =>
  path(
    `${times(10, (index) => {
      const [angle, reach] = [
        -Math.PI / 2 + (index / 10) * Math.PI * 2,
        index % 2 ? size * 0.45 : size,
      ]
      return `${index ? 'L' : 'M'}${(x + Math.cos(angle) * reach).toFixed(1)} ${(y + Math.sin(angle) * reach).toFixed(1)}`
    }).join('')}Z`,
    colour,
    extra,
  )

/**
 * Left and right eyes lie at about equal distances from the middle line, x 100. The order inside
 * an entry matters, as later shapes cover earlier ones: in open the white glint follows the ink,
 * in wide the pupil follows the white. The brows make the difference between angry, where they
 * drop towards the nose from 68 to 82, and sad, where they rise from 76 to 66.
 */
const eyes: Record<Eyes, string> = {
  open:
    ellipse(74, 88, 10, 14, ink) +
    ellipse(126, 88, 10, 14, ink) +
    circle(78, 83, 4, '#fff') +
    circle(130, 83, 4, '#fff'),
  happy: stroke('M58 92Q74 70 90 92M110 92Q126 70 142 92', ink, 8),
  wink:
    ellipse(74, 88, 10, 14, ink) +
    circle(78, 83, 4, '#fff') +
    stroke('M110 90Q126 78 142 92', ink, 8),
  hearts: heart(72, 86, 18) + heart(128, 86, 18),
  stars: star(72, 88, 22, '#ff8a1f') + star(128, 88, 22, '#ff8a1f'),
  shut: stroke('M58 88Q74 102 90 88M110 88Q126 102 142 88', ink, 8),
  wide:
    circle(72, 86, 19, '#fff') +
    circle(128, 86, 19, '#fff') +
    circle(72, 88, 8, ink) +
    circle(128, 88, 8, ink) +
    stroke('M54 56Q70 44 86 52M114 52Q130 44 146 56', ink, 6),
  cross: stroke('M62 76L86 100M86 76L62 100M114 76L138 100M138 76L114 100', ink, 8),
  up:
    circle(72, 86, 17, '#fff') +
    circle(128, 86, 17, '#fff') +
    circle(72, 77, 8, ink) +
    circle(128, 77, 8, ink),
  shades:
    path('M34 72L166 72L162 92C158 112 112 114 108 90L92 90C88 114 42 112 38 92Z', '#1d2233') +
    path(
      'M48 78L70 78L58 100C50 98 48 90 48 78ZM118 78L140 78L128 102C120 98 118 90 118 78Z',
      '#6f86b0',
      'opacity=".7"',
    ),
  angry:
    ellipse(74, 94, 10, 12, ink) +
    ellipse(126, 94, 10, 12, ink) +
    stroke('M54 68L88 82M146 68L112 82', ink, 8),
  sad:
    ellipse(74, 92, 10, 13, ink) +
    ellipse(126, 92, 10, 13, ink) +
    stroke('M56 76L86 66M144 76L114 66', ink, 7),
}

/**
 * A curve with one control point goes only halfway to it. The smile starts at 122 with its control
 * at 152 and so sinks to 137; sad starts at 146 with 116 and rises to 131. In grin and laugh the
 * dark opening comes first, then teeth and tongue on top of it. In wave each t mirrors the bend
 * before it, and four steps of 18 from 64 end at 136, even about the middle.
 */
const mouths: Record<Mouth, string> = {
  smile: stroke('M66 122Q100 152 134 122', ink, 8),
  grin:
    path('M58 118Q100 128 142 118Q138 162 100 162Q62 162 58 118Z', '#7a1f28') +
    path('M62 121Q100 130 138 121L134 134Q100 142 66 134Z', '#fff') +
    ellipse(100, 153, 20, 8, '#f2707f'),
  tongue:
    stroke('M62 118Q100 138 138 118', ink, 8) +
    path('M84 130C84 172 122 172 122 128Z', '#f2607a', `stroke="${ink}" stroke-width="5"`) +
    stroke('M103 134L103 152', '#c23a55', 4),
  o: ellipse(100, 136, 17, 22, '#7a1f28', `stroke="${ink}" stroke-width="5"`),
  sad: stroke('M68 146Q100 116 132 146', ink, 8),
  flat: stroke('M68 134L132 134', ink, 8),
  kiss: stroke('M92 118Q112 122 98 132Q114 138 92 148', ink, 7),
  laugh:
    path('M52 112Q100 122 148 112Q146 172 100 172Q54 172 52 112Z', '#7a1f28') +
    path('M56 115Q100 125 144 115L140 132Q100 140 60 132Z', '#fff') +
    ellipse(100, 162, 24, 9, '#f2707f'),
  teeth:
    path(
      'M60 118L140 118Q142 150 100 150Q58 150 60 118Z',
      '#fff',
      `stroke="${ink}" stroke-width="6"`,
    ) + stroke('M60 132L140 132M84 118L84 148M100 118L100 150M116 118L116 148', ink, 3),
  wave: stroke('M64 136q9 -14 18 0t18 0t18 0t18 0', ink, 7),
}

/**
 * These are painted after the face and may cover it, as the hand and the moustache do. Some leave
 * the field at the top: the crown reaches y -8 and the ball on the party hat -20, so a picture
 * that uses them needs room above. The petals of the flower are six steps of 1.047, a full circle,
 * and its centre comes last to cover their inner ends.
 */
const extras: Record<Extra, string> = {
  tears: path(
    'M60 106C48 140 30 160 34 176C42 186 58 178 60 160C64 140 64 124 60 106ZM140 106C152 140 170 160 166 176C158 186 142 178 140 160C136 140 136 124 140 106Z',
    '#4fb0f0',
  ),
  tear: path('M138 108C126 128 126 142 138 144C150 142 150 128 138 108Z', '#4fb0f0'),
  sweat: path('M152 34C138 58 138 74 152 76C166 74 166 58 152 34Z', '#4fb0f0'),
  blush:
    ellipse(48, 116, 15, 9, '#ff6f5a', 'opacity=".55"') +
    ellipse(152, 116, 15, 9, '#ff6f5a', 'opacity=".55"'),
  halo:
    ellipse(100, 18, 52, 12, 'none', 'stroke="#ffd24a" stroke-width="10"') +
    ellipse(100, 16, 52, 12, 'none', 'stroke="#fff3b0" stroke-width="3"'),
  partyHat:
    path('M78 40L128 -12L142 46Q108 28 78 40Z', '#e8305a') +
    path('M92 26L134 14L138 30L84 34Z', '#ffd24a') +
    circle(128, -10, 10, '#4fb0f0') +
    circle(164, 150, 7, '#4fb0f0') +
    circle(26, 60, 6, '#5ac86a') +
    circle(178, 60, 6, '#e8305a'),
  sleep:
    '<text x="138" y="46" font-size="40" font-weight="700" font-family="Roboto" fill="#4f86d9">Z</text><text x="166" y="20" font-size="28" font-weight="700" font-family="Roboto" fill="#7fa8e6">z</text>',
  steam: path(
    'M6 96C-10 84 2 64 16 72C16 56 38 56 36 72C40 88 22 104 6 96ZM194 96C210 84 198 64 184 72C184 56 162 56 164 72C160 88 178 104 194 96Z',
    '#f4f7fb',
  ),
  hearts: heart(170, 40, 16) + heart(30, 36, 12) + heart(182, 92, 9),
  topi:
    path(
      'M44 52C44 6 156 6 156 52C124 40 76 40 44 52Z',
      '#ffffff',
      'stroke="#c9b99a" stroke-width="4"',
    ) + stroke('M60 34C84 24 116 24 140 34', '#c9b99a', 4),
  crown:
    path(
      'M52 48L40 2L72 24L100 -8L128 24L160 2L148 48Q100 32 52 48Z',
      '#ffc21f',
      'stroke="#c9820f" stroke-width="4"',
    ) +
    circle(100, 22, 7, '#e8305a') +
    circle(66, 30, 5, '#4fb0f0') +
    circle(134, 30, 5, '#4fb0f0'),
  tip: circle(100, 58, 8, '#d9203a'),
  thermometer: stroke('M112 138L164 164', '#f4f7fb', 12) + stroke('M116 140L140 152', '#e8304a', 5),
  flower:
    group(
      times(6, (index) =>
        circle(
          150 + Math.cos(index * 1.047) * 14,
          36 + Math.sin(index * 1.047) * 14,
          10,
          index % 2 ? '#ff7fa8' : '#ffffff',
        ),
      ),
    ) + circle(150, 36, 9, '#ffc21f'),
  moustache: path(
    'M100 112C84 100 58 106 46 124C66 134 88 130 100 120C112 130 134 134 154 124C142 106 116 100 100 112Z',
    '#3a2418',
  ),
  horns: path(
    'M44 44C26 30 24 8 32 -4C44 10 62 20 74 26ZM156 44C174 30 176 8 168 -4C156 10 138 20 126 26Z',
    '#a82440',
  ),
  hand: path(
    'M70 186C54 170 52 150 66 146C76 144 80 154 88 156L126 130C136 126 142 138 134 144L108 164C122 160 128 172 116 178L92 192C84 198 76 194 70 186Z',
    '#ffb92e',
    `stroke="#c9820f" stroke-width="4"`,
  ),
}

/** A round face in a field of 200 by 200. */
export const mood = (
  d: Drawing,
  look: Eyes,
  lips: Mouth,
  more: Extra[] = [],
  colour: 'yellow' | 'red' | 'green' | 'blue' = 'yellow',
): string => {
  // Light, middle and deep tone, in this order. The const assertion keeps each entry a group of
  // exactly three, so taking them apart below gives three strings.
  const skins = {
    yellow: ['#fff08a', '#ffd23a', '#f2a51f'],
    red: ['#ff9a7a', '#f0503a', '#b82a28'],
    green: ['#dff08a', '#9fc84a', '#5f8f2c'],
    blue: ['#d0ecff', '#7fbcf0', '#4f7fc9'],
  } as const
  // The three tones become the stops of the gradient: light at its start, middle at 0.65 and deep
  // at the rim.
  const [light, middle, deep] = skins[colour]
  // The order is the order of painting: disc, shine, eyes, mouth, extras. Extras follow the list
  // as given, so a later one covers an earlier one, and one named twice is painted twice, which
  // makes a half-clear one such as blush stronger.
  return group([
    circle(
      100,
      104,
      88,
      d.radial(
        [
          [0, light],
          [0.65, middle],
          [1, deep],
        ],
        0.38,
        0.3,
        0.75,
      ),
    ),
    ellipse(72, 48, 34, 15, '#ffffff', 'opacity=".35" transform="rotate(-24 72 48)"'),
    eyes[look],
    mouths[lips],
    ...more.map((extra) => extras[extra]),
  ])
}
