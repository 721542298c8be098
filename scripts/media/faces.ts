/*
 * Draws a cartoon head and shoulders as a string of SVG markup from a plain description of a
 * person. The entry point, bust, stacks back hair, neck, clothes, ears, head, features and front
 * hair; SVG paints in document order, so that order alone decides what hides what. The parts share
 * fixed coordinates centred on x = 200, so a change to the head outline has to be carried into
 * hair, beards, eyes and collars by hand. Each helper builds a table of its variants and picks one
 * entry. Only the curls use random numbers, taken from the drawing's own source.
 */
import {
  blend,
  circle,
  type Drawing,
  ellipse,
  group,
  path,
  type Random,
  stroke,
  times,
} from './drawing'

/**
 * Optional fields simply leave their part out; the others are keys into the tables below, so a new
 * value in one of these unions will not compile until the matching full table has an entry.
 */
export type Face = {
  skin: string
  hair: string
  /**
   * Decides more than the hair: it also sets the weight of brows and eyelids, the lashes, the
   * earrings and whether ears are drawn at all.
   */
  style: 'short' | 'side' | 'curly' | 'balding' | 'cap' | 'long' | 'bun' | 'bob' | 'braid' | 'scarf'
  beard?: 'stubble' | 'full' | 'moustache'
  glasses?: boolean
  /** A coloured dot between the brows. */
  tip?: boolean
  mouth: 'smile' | 'laugh' | 'calm'
  dress: 'shirt' | 'panjabi' | 'saree' | 'kameez' | 'round'
  /**
   * Colours the scarf, front and back, as well as the garment.
   */
  cloth: string
  /**
   * Accent for collars, buttons, earrings, the end of the braid and the dots over the bun. Under a
   * saree it also gives, slightly darkened, the colour of the blouse.
   */
  trim: string
}

/**
 * Spans x 110 to 290 and y 58 to 284. It is used twice, once as the filled face and once as the
 * clip for the shading, so the two cannot drift apart.
 */
const HEAD =
  'M110 160C106 90 148 58 200 58C252 58 294 90 290 160C290 214 262 276 200 284C138 276 110 214 110 160Z'
/**
 * The opening of the scarf, a little smaller than the head so that the cloth overlaps the edge of
 * the face. It is appended to the scarf's outline as a second closed subpath, and the even-odd
 * fill rule turns it into a hole; without that rule the hole would depend on the direction in
 * which each outline runs.
 */
const HOLLOW =
  'M120 172C120 104 156 84 200 84C244 84 280 104 280 172C280 232 250 276 200 282C150 276 120 232 120 172Z'

/**
 * Mixes towards a plum black, the same tone as the translucent shadows, so shaded parts and
 * shadows agree. The light twin mixes towards a warm cream.
 */
const dark = (colour: string, share = 0.3) => blend(colour, '#1a0c18', share)
const light = (colour: string, share = 0.3) => blend(colour, '#fff4dc', share)

/**
 * Gives the part of the hair or scarf that must lie under neck, shoulders and face. It is kept
 * apart from crown because the two are painted at opposite ends of the stack.
 */
const behind = ({ style, hair, cloth }: Face): string => {
  const back: Partial<Record<Face['style'], string>> = {
    long: path(
      'M90 186C80 78 130 32 200 32C270 32 320 78 310 186C314 262 330 326 306 372L94 372C70 326 86 262 90 186Z',
      dark(hair, 0.2),
    ),
    bob: path(
      'M88 186C80 78 130 32 200 32C270 32 320 78 312 186C316 240 318 268 296 286L104 286C82 268 84 240 88 186Z',
      dark(hair, 0.2),
    ),
    braid: path(
      'M92 186C84 80 130 34 200 34C270 34 316 80 308 186C308 230 300 262 280 280L120 280C100 262 92 230 92 186Z',
      dark(hair, 0.2),
    ),
    bun:
      circle(200, 40, 42, dark(hair, 0.1)) +
      path(
        'M96 180C92 80 134 38 200 38C266 38 308 80 304 180C302 224 290 246 270 256L130 256C110 246 98 224 96 180Z',
        dark(hair, 0.2),
      ),
    scarf: path(
      'M82 196C74 78 128 26 200 26C272 26 326 78 318 196C316 276 320 316 352 400L48 400C80 316 84 276 82 196Z',
      dark(cloth, 0.22),
    ),
  }
  // Short, side, curly, balding and cap have nothing behind the head and yield an empty string.
  return back[style] ?? ''
}

/**
 * Gives what lies over the forehead and sides of the face, so it has to be painted after the
 * features. The table is built in full on every call, curls included: 27 curls with three numbers
 * each take 81 values from the random source whatever the style. Building only the chosen entry
 * would therefore shift every number drawn from that source afterwards.
 */
const crown = (random: Random, { style, hair, cloth, trim }: Face): string => {
  const shine = light(hair, 0.22)
  // Hair parted near the middle, shared by long, braid and bun, which differ in what they add to
  // it.
  const parted =
    'M104 190C94 88 138 42 200 42C262 42 306 88 296 190C288 142 254 108 206 82C154 108 112 142 104 190Z'
  const shapes: Record<Face['style'], string> = {
    short:
      path(
        'M102 172C88 82 138 34 204 34C272 34 312 84 298 172C292 142 284 126 264 110C226 120 168 118 138 108C120 122 110 144 102 172Z',
        hair,
      ) + stroke('M150 62C184 46 226 48 252 64', shine, 5, 'opacity=".5"'),
    side:
      path(
        'M102 178C84 78 146 26 220 34C284 40 314 92 298 172C292 138 276 112 246 98C202 120 150 126 126 122C112 138 106 154 102 178Z',
        hair,
      ) +
      stroke('M132 92C166 58 216 50 254 66M124 108C150 88 186 80 214 80', shine, 4, 'opacity=".5"'),
    curly:
      times(27, (index) => {
        // Runs from 1.02π to 1.98π, just short of a half circle. Since y grows downwards, the
        // negative sine puts the curls above y = 150: index 13 gives 1.5π, the top of the head at
        // about (200, 52) before the jitter.
        const angle = Math.PI * (1.02 + (index / 26) * 0.96)
        return circle(
          200 + Math.cos(angle) * 94 + random.between(-5, 5),
          150 + Math.sin(angle) * 98 + random.between(-6, 6),
          random.between(19, 27),
          index % 3 ? hair : light(hair, 0.1),
        )
      }).join('') +
      path('M118 116C140 82 260 82 282 116C276 62 240 44 200 44C160 44 124 62 118 116Z', hair),
    balding: path(
      'M100 184C92 128 104 96 126 84C118 112 118 142 112 176ZM300 184C308 128 296 96 274 84C282 112 282 142 288 176Z',
      hair,
    ),
    cap:
      path(
        'M104 120C104 62 150 36 200 36C250 36 296 62 296 120C262 104 138 104 104 120Z',
        '#f7f3ea',
      ) +
      stroke('M106 116C140 100 260 100 294 116M128 74C160 58 240 58 272 74', '#d8cdb8', 4) +
      path(
        'M102 176C98 150 100 130 106 118L120 124C114 140 112 158 112 176ZM298 176C302 150 300 130 294 118L280 124C286 140 288 158 288 176Z',
        hair,
      ),
    long:
      path(parted, hair) +
      stroke(
        'M186 62C146 82 120 112 112 150M220 62C258 84 282 114 290 150',
        shine,
        4,
        'opacity=".45"',
      ) +
      path(
        'M104 186C98 250 96 310 108 366L84 366C72 310 84 240 92 180ZM296 186C302 250 304 310 292 366L316 366C328 310 316 240 308 180Z',
        hair,
      ),
    bob:
      path(
        'M100 210C84 84 138 38 204 38C270 38 318 86 300 210C296 168 290 140 274 112C230 124 166 122 132 108C114 138 106 170 100 210Z',
        hair,
      ) + stroke('M140 74C176 54 226 54 262 76', shine, 5, 'opacity=".5"'),
    braid:
      path(parted, hair) +
      times(7, (index) =>
        ellipse(
          300 - index * 3,
          236 + index * 25,
          19 - index,
          16,
          index % 2 ? hair : light(hair, 0.12),
          `transform="rotate(${index % 2 ? 24 : -24} ${300 - index * 3} ${236 + index * 25})"`,
        ),
      ).join('') +
      ellipse(280, 404, 12, 8, trim),
    bun:
      path(parted, hair) +
      times(9, (index) =>
        circle(
          163 + index * 9.4,
          38 - Math.sin((index / 8) * Math.PI) * 30,
          8,
          index % 2 ? '#ffffff' : trim,
        ),
      ).join(''),
    scarf:
      `<path fill-rule="evenodd" fill="${cloth}" d="M84 192C78 80 130 30 200 30C270 30 322 80 316 192C312 250 296 284 262 306C300 336 336 356 352 400L48 400C66 350 104 330 142 306C104 284 88 250 84 192Z${HOLLOW}"/>` +
      stroke(
        'M98 148C100 90 142 52 196 46M302 150C300 100 268 62 226 50M142 306C186 336 236 330 284 300M120 330C180 366 250 352 310 326M96 360C170 396 260 384 330 356',
        dark(cloth, 0.28),
        4,
        'opacity=".7"',
      ) +
      stroke(
        'M110 190C108 112 146 74 200 74C254 74 292 112 290 190',
        light(cloth, 0.35),
        4,
        'opacity=".7"',
      ) +
      circle(268, 312, 7, trim),
  }
  return shapes[style]
}

/**
 * Builds the shoulders, which run down to y = 410, ten units past the field, so that no gap shows
 * along the bottom edge.
 */
const clothes = ({ dress, cloth, trim, skin }: Face): string => {
  const body = 'M14 410C22 336 82 318 150 306C176 330 224 330 250 306C318 318 378 336 386 410Z'
  // A faint shadow on the right shoulder. It is translucent and must follow the body but come
  // before collars and buttons, which stay unshaded. The saree does without it, as its drape
  // covers that shoulder.
  const shade = path(
    'M250 306C318 318 378 336 386 410L300 410C306 366 290 330 250 306Z',
    '#1a0c18',
    'opacity=".14"',
  )
  // Within each entry the order is that of dressing: garment first, then any neckline filled with
  // the skin colour to look open, then borders and buttons on top.
  const parts: Record<Face['dress'], string> = {
    shirt:
      path(body, cloth) +
      shade +
      path(
        'M150 302L200 356L172 384L128 316ZM250 302L200 356L228 384L272 316Z',
        light(cloth, 0.4),
      ) +
      stroke('M200 356L200 410', dark(cloth, 0.25), 3) +
      circle(206, 384, 3.4, '#fff8ea'),
    panjabi:
      path(body, cloth) +
      shade +
      path('M148 300C176 326 224 326 252 300L256 318C226 344 174 344 144 318Z', light(cloth, 0.3)) +
      path('M188 336L212 336L212 410L188 410Z', light(cloth, 0.2)) +
      stroke('M184 336L184 410M216 336L216 410', trim, 3) +
      circle(200, 352, 4, trim) +
      circle(200, 380, 4, trim),
    saree:
      path(body, dark(trim, 0.1)) +
      path('M148 306C176 344 224 344 252 306L258 314C230 358 170 358 142 314Z', skin) +
      path('M252 304C320 318 380 336 388 410L30 410C110 396 214 372 262 312Z', cloth) +
      stroke('M262 312C214 372 110 396 30 410', trim, 12) +
      stroke(
        'M288 330C246 384 180 402 120 412M322 340C290 386 240 408 200 414',
        dark(cloth, 0.2),
        3,
        'opacity=".6"',
      ) +
      times(9, (index) => circle(250 - index * 25, 336 + index * 8.6, 3, '#fff6d8')).join(''),
    kameez:
      path(body, cloth) +
      shade +
      path('M150 304C176 346 224 346 250 304L256 312C230 364 170 364 144 312Z', skin) +
      stroke('M146 310C172 362 228 362 254 310', trim, 6) +
      path(
        'M92 322C120 380 150 400 170 410L110 410C76 390 62 350 66 328ZM308 322C290 372 262 398 236 410L300 410C330 386 340 350 334 328Z',
        light(trim, 0.15),
      ) +
      stroke('M92 322C120 380 150 400 170 410M308 322C290 372 262 398 236 410', dark(trim, 0.2), 3),
    round:
      path(body, cloth) +
      shade +
      stroke('M148 306C174 338 226 338 252 306', trim, 9) +
      path('M66 372L334 372L338 392L62 392Z', trim, 'opacity=".75"'),
  }
  return parts[dress]
}

const features = ({ skin, hair, mouth, beard, tip, glasses, style }: Face): string => {
  const lips = blend(skin, '#a01f2f', 0.5)
  // The hair style alone decides this. It gives thinner brows, heavier lid lines and a lash at the
  // outer corner. The list in bust that hands out earrings is the same but for the scarf, so a new
  // style may need adding to both.
  const isWoman = ['long', 'bun', 'bob', 'braid', 'scarf'].includes(style)
  // Draws one eye around the centre x. The highlight sits to the right of the pupil in both eyes,
  // as if from one lamp, so the eyes are shifted copies and not mirror images. Only the lash is
  // mirrored: x = 160 is below 200 and flicks left, 240 flicks right.
  const eye = (x: number) =>
    ellipse(x, 172, 17, 11.5, '#fffdf8') +
    circle(x, 173, 9.6, '#3a2014') +
    circle(x, 173, 5, '#120806') +
    circle(x + 3.6, 169, 3.1, '#ffffff') +
    stroke(
      `M${x - 18} 171C${x - 11} 158 ${x + 11} 158 ${x + 18} 171`,
      '#1a0f10',
      isWoman ? 5 : 3.6,
    ) +
    (isWoman
      ? stroke(x < 200 ? `M${x - 17} 168l-6 -5` : `M${x + 17} 168l6 -5`, '#1a0f10', 3.4)
      : '')
  // Open mouths start with a filled shape and then get the lips stroked over its edge, so the lip
  // lines hide the seam.
  const mouths: Record<Face['mouth'], string> = {
    smile:
      path('M166 232C182 262 218 262 234 232C214 240 186 240 166 232Z', '#ffffff') +
      stroke('M164 230C184 240 216 240 236 230', lips, 4) +
      stroke('M168 236C184 264 216 264 232 236', lips, 6),
    laugh:
      path('M160 226C174 274 226 274 240 226C216 232 184 232 160 226Z', '#5f1520') +
      path(
        'M164 228C184 234 216 234 236 228C234 240 230 244 226 246L174 246C170 244 166 240 164 228Z',
        '#ffffff',
      ) +
      ellipse(200, 260, 18, 7, '#d9606a') +
      stroke('M158 225C184 233 216 233 242 225', lips, 4),
    calm:
      stroke('M174 238C188 248 212 248 226 238', lips, 6) +
      stroke('M186 254C194 258 206 258 214 254', dark(skin, 0.2), 3),
  }
  // The full beard reaches from x 108 to 292 and down to y = 310, past the jaw on all sides, so no
  // rim of skin shows around it. Stubble keeps inside the head and lets the skin through with a
  // low opacity.
  const beards: Record<NonNullable<Face['beard']>, string> = {
    stubble: path(
      'M111 180C116 222 144 276 200 284C256 276 284 222 289 180C276 222 250 222 232 218C210 212 190 212 168 218C150 222 124 222 111 180Z',
      hair,
      'opacity=".22"',
    ),
    full: path(
      'M108 178C110 250 136 306 200 310C264 306 290 250 292 178C280 214 262 222 238 216C212 208 188 208 162 216C138 222 120 214 108 178Z',
      hair,
    ),
    moustache: path(
      'M200 214C184 208 166 216 158 228C178 230 190 226 200 222C210 226 222 230 242 228C234 216 216 208 200 214Z',
      hair,
    ),
  }
  // The beard comes before the mouth, or it would cover the lips, and the glasses come last so
  // that their frames cross eyes and brows.
  return [
    ellipse(146, 214, 22, 15, '#e8505a', 'opacity=".2"'),
    ellipse(254, 214, 22, 15, '#e8505a', 'opacity=".2"'),
    beard ? beards[beard] : '',
    eye(160),
    eye(240),
    stroke(
      'M138 146C150 134 170 134 182 142M218 142C230 134 250 134 262 146',
      dark(hair, 0.1),
      isWoman ? 5 : 8,
    ),
    stroke('M200 176C198 196 188 206 192 213C197 219 205 219 210 213', dark(skin, 0.3), 4.4),
    mouths[mouth],
    tip ? circle(200, 132, 7, '#d01f3a') : '',
    glasses
      ? stroke(
          'M136 172a25 23 0 1 0 50 0a25 23 0 1 0 -50 0M214 172a25 23 0 1 0 50 0a25 23 0 1 0 -50 0M186 168C194 162 206 162 214 168M136 166L112 160M264 166L288 160',
          '#1f1a2a',
          5,
        )
      : '',
  ].join('')
}

/** Head and shoulders in a field of 400 by 400. */
export const bust = (d: Drawing, face: Face): string => {
  const { skin, style, trim } = face
  // Keeps the shading inside the face. The right-hand shadow reaches x = 366 while the head ends
  // at 290, so unclipped it would darken the background and the shoulder.
  const half = d.clip(path(HEAD, '#000'))
  const isCovered = style === 'scarf'
  // A scarf covers the ears, so neither they nor the earrings are drawn. The right ear is a shade
  // darker, in line with the shadow on that side.
  const ears = isCovered
    ? ''
    : ellipse(109, 178, 14, 23, dark(skin, 0.1)) +
      ellipse(291, 178, 14, 23, dark(skin, 0.18)) +
      (['long', 'bun', 'bob', 'braid'].includes(style)
        ? circle(107, 206, 7, trim) + circle(293, 206, 7, trim)
        : '')
  // The neck goes under the clothes so that collars overlap it, and the shadow of the chin falls
  // on both. The ears come before the head, which hides their inner halves.
  return group([
    behind(face),
    path('M158 236L156 312C178 344 222 344 244 312L242 236Z', dark(skin, 0.14)),
    clothes(face),
    path(
      'M160 262C180 296 220 296 240 262L242 290C220 316 180 316 158 290Z',
      '#1a0c18',
      'opacity=".16"',
    ),
    ears,
    path(HEAD, skin),
    group(
      [
        ellipse(300, 190, 66, 140, '#1a0c18', 'opacity=".1"'),
        ellipse(150, 104, 70, 40, '#fff0d0', 'opacity=".16"'),
      ],
      `clip-path="${half}"`,
    ),
    features(face),
    crown(d.random, face),
  ])
}
