/*
 * Draws a ginger cat sitting on a window sill. sittingCat builds the cat as one SVG string from a
 * pose, so it can be drawn again with other values, and gingerCat paints the room around it. The
 * cat's parts use fixed picture coordinates, mirrored about x 540, so they fit this square picture
 * without being placed. Depth follows the order of adding: wall, window and shutters, sill, cat,
 * then flowers in front.
 */
import {
  blend,
  blob,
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

const [fur, dark, cream] = ['#ef9a45', '#b8571c', '#fff0d9'] as const
/**
 * This outline and the head's serve both as filled shapes and as clips for the markings, so a
 * change to one moves the edge of its stripes too.
 */
const body =
  'M360 872C330 760 352 610 420 540C470 490 610 490 662 540C732 612 756 760 724 872C640 892 440 892 360 872Z'
const head =
  'M352 352C340 270 342 206 362 168C412 190 446 222 470 250C510 238 570 238 610 250C634 222 668 190 718 168C738 206 740 270 728 352C744 470 660 548 540 548C420 548 336 470 352 352Z'

/**
 * For blink, 0 is open and 1 shut. A tail of 0 is at rest and its sign gives the side. A positive
 * tilt turns the head clockwise, as SVG rotation does.
 */
export type CatPose = {
  /** How far the eyes are shut, how far the tail has swung, and the head's tilt in degrees. */
  blink: number
  tail: number
  tilt: number
}

/** The cat from the front. It sits with its paws at 540, 872. */
export const sittingCat = (
  d: Drawing,
  { blink, tail, tilt }: CatPose = { blink: 0, tail: 0, tilt: 0 },
): string => {
  // This filter, the gradients and the clips are made on d and the returned string refers to them,
  // so add it to that same drawing.
  const soft = d.filter(
    '<feDropShadow dx="0" dy="14" stdDeviation="16" flood-color="#4a1a10" flood-opacity=".5"/>',
  )
  // Cuts the parts off at the edge of shape; stripes and cheeks are drawn too large and rely on
  // this.
  const inside = (shape: string, parts: string[]) =>
    group(parts, `clip-path="${d.clip(path(shape, '#000'))}"`)
  const coat = d.linear(
    [
      [0, blend(fur, '#ffe2a8', 0.35)],
      [0.5, fur],
      [1, dark],
    ],
    70,
  )
  const iris = d.radial(
    [
      [0, '#d9ef7a'],
      [0.6, '#8fbf3f'],
      [1, '#4f8a2c'],
    ],
    0.5,
    0.6,
    0.6,
  )
  // The absolute value lifts the tip on a swing to either side: a tail of 1 gives 934 668, and -1
  // gives 814 668.
  const tip = `${874 + tail * 60} ${692 - Math.abs(tail) * 24}`
  // The root at 716 840 stays fixed while the points further along move more, so the tail bends
  // instead of sliding.
  const swing = `M716 840C830 878 ${930 + tail * 30} 850 ${924 + tail * 50} 750C${922 + tail * 56} 692 ${890 + tail * 60} 676 ${tip}`
  // The lid is a fur-coloured ellipse that slides down over the eye. At blink 0 its lower edge is
  // at 336, just above the eye's top at 337; at 1 it spans 332 to 436 and covers the eye. The clip
  // hides the part of the lid that would show on the forehead, and the closed line appears above
  // 0.9.
  const eye = (x: number) =>
    group([
      ellipse(x, 384, 45, 47, '#4a2410'),
      ellipse(x, 386, 40, 42, iris),
      ellipse(x, 386, 19, 32, '#120c0c'),
      circle(x + 13, 368, 11, '#ffffff'),
      circle(x - 10, 404, 5, '#ffffff', 'opacity=".8"'),
      inside(`M${x - 46} 330h92v108h-92Z`, [
        ellipse(x, 384 - 100 * (1 - blink), 50, 52, fur),
        blink > 0.9 ? stroke(`M${x - 40} 396Q${x} 430 ${x + 40} 396`, '#4a2410', 7) : '',
      ]),
    ])
  // Kept as one list so that the tilt turns ears, eyes and whiskers together with the head.
  const face = [
    group(path(head, coat), `filter="${soft}"`),
    path(
      'M372 206C404 224 424 244 440 262C412 274 392 296 380 322C368 280 364 240 372 206Z',
      '#f7b7a0',
    ),
    path(
      'M708 206C676 224 656 244 640 262C668 274 688 296 700 322C712 280 716 240 708 206Z',
      '#f7b7a0',
    ),
    inside(head, [
      stroke('M540 244L540 318M498 252L506 312M582 252L574 312', dark, 17, 'opacity=".75"'),
      stroke(
        'M338 400C380 396 400 404 418 414M344 444C380 436 404 440 420 446M742 400C700 396 680 404 662 414M736 444C700 436 676 440 660 446',
        dark,
        12,
        'opacity=".6"',
      ),
      ellipse(492, 474, 64, 52, cream),
      ellipse(588, 474, 64, 52, cream),
      ellipse(540, 520, 60, 40, cream),
    ]),
    eye(450),
    eye(630),
    path(
      'M518 446C530 440 550 440 562 446C560 462 548 470 540 472C532 470 520 462 518 446Z',
      '#e8796a',
    ),
    stroke(
      'M540 472L540 488C532 506 506 508 494 494M540 488C548 506 574 508 586 494',
      '#6a3218',
      6,
    ),
    stroke(
      'M452 480C400 470 350 470 300 482M454 496C404 496 352 508 312 526M628 480C680 470 730 470 780 482M626 496C676 496 728 508 768 526',
      '#fffaf0',
      3.4,
    ),
  ]
  // The tail comes first and so lies behind the body. Its dark stroke of 62 under the fur stroke
  // of 50 leaves an outline of 6 on either side. The head turns about 540 540, near the neck,
  // while collar and bell are drawn after it and outside that turn, so they stay still and cover
  // the join.
  return group([
    group(
      [
        stroke(swing, dark, 62),
        stroke(swing, fur, 50),
        stroke('M800 862l4 -46M862 842l-16 -42', dark, 13, 'opacity=".7"'),
      ],
      `filter="${soft}"`,
    ),
    group(path(body, coat), `filter="${soft}"`),
    inside(body, [
      ...times(6, (index) => {
        // Six pairs of stripes from 600 down to 820. Left and right mirror each other, as 330 and
        // 750 add up to 1080, twice the middle.
        const y = 600 + index * 44
        return stroke(
          `M330 ${y}C380 ${y - 10} 404 ${y + 6} 424 ${y + 26}M750 ${y}C700 ${y - 10} 676 ${y + 6} 656 ${y + 26}`,
          dark,
          15,
          'opacity=".6"',
        )
      }),
      path(
        'M440 560C470 700 470 800 452 900L628 900C610 800 610 700 640 560C590 620 490 620 440 560Z',
        cream,
      ),
      stroke('M500 700L496 880M582 700L586 880', '#d9a878', 6),
    ]),
    ellipse(474, 872, 58, 30, cream),
    ellipse(608, 872, 58, 30, cream),
    stroke('M456 868l0 18M486 870l0 18M592 870l0 18M622 868l0 18', '#c99468', 5),
    group(face, `transform="rotate(${tilt.toFixed(2)} 540 540)"`),
    stroke('M424 548C480 590 600 590 656 548', '#c4302f', 22),
    circle(
      540,
      590,
      22,
      d.radial(
        [
          [0, '#fff0a8'],
          [0.6, '#f2b52c'],
          [1, '#b87a14'],
        ],
        0.35,
        0.3,
        0.8,
      ),
    ),
    stroke('M526 594L554 594', '#7a4a10', 4),
  ])
}

/** The ginger cat of the house on its warm window sill. */
export const gingerCat = (isStage = false): Drawing => {
  // The stage flag is passed straight to Drawing; nothing else here depends on it.
  const d = new Drawing(1080, 1080, 77, isStage)
  const { random } = d
  d.add(
    d.fill(
      d.linear(
        [
          [0, '#2f8f86'],
          [1, '#1f6a66'],
        ],
        60,
      ),
    ),
    d.fill(
      '#000',
      `filter="${d.filter('<feTurbulence type="fractalNoise" baseFrequency=".02 .03" numOctaves="5" seed="3"/><feColorMatrix values="0 0 0 0 .9  0 0 0 0 .95  0 0 0 0 .8  1.8 0 0 0 -.95"/>', 0)}" opacity=".35"`,
    ),
  )
  const shutter = (x: number, flip: number) =>
    place(
      [
        rect(0, 0, 170, 860, '#d8a13d'),
        rect(14, 16, 142, 828, '#b97f2a'),
        ...times(
          23,
          (index) =>
            rect(
              18,
              24 + index * 36,
              134,
              27,
              d.linear([
                [0, '#f0bf5a'],
                [1, '#c48a2f'],
              ]),
            ) + rect(18, 49 + index * 36, 134, 6, '#7a4f1a'),
        ),
      ],
      x,
      20,
      1,
      0,
      flip < 0 ? '' : '',
    )
  // The wooden frame is a full panel and the bright view is laid over it, which leaves a border of
  // 26 at the sides. Blurred circles give the distant garden, and the window bars go over them to
  // stay sharp.
  d.add(
    rect(196, 0, 690, 872, '#7a4a24'),
    rect(
      222,
      0,
      638,
      850,
      d.linear([
        [0, '#ffd58c'],
        [0.6, '#f7a860'],
        [1, '#c96a4a'],
      ]),
    ),
    d.glow(560, 240, 520, '#fff2c2', 0.9),
    group(
      times(26, () =>
        circle(
          random.between(230, 850),
          random.between(0, 780),
          random.between(20, 74),
          random.pick(['#ffe9a8', '#8fb86a', '#5f9a5c', '#ffc27a']),
          `opacity="${random.between(0.2, 0.55).toFixed(2)}"`,
        ),
      ),
      `filter="${d.blur(14)}"`,
    ),
    stroke('M540 0L540 850M222 300L860 300', '#7a4a24', 16),
    shutter(26, 1),
    shutter(884, 1),
  )
  const flowers = (x: number, y: number, spread: number, count: number) =>
    times(count, () => {
      // The patch is flatter than it is wide: heights vary by 0.7 of spread, widths by all of it.
      const [fx, fy] = [x + random.between(-1, 1) * spread, y + random.between(-0.7, 0.7) * spread]
      if (random.chance(0.4))
        return path(
          blob(random, fx, fy, 20, 13, 0.2, 6),
          random.pick(['#2f6f3c', '#4a8f45', '#245a36']),
        )
      // Three blobs set 2.1 radians apart, about a third of a turn, make one blossom, each paler
      // than the last.
      const colour = random.pick(['#e8357a', '#f25a94', '#c92468', '#ff86b0'])
      return (
        group(
          [0, 1, 2].map((index) =>
            path(
              blob(
                random,
                fx + Math.cos(index * 2.1) * 10,
                fy + Math.sin(index * 2.1) * 10,
                13,
                11,
                0.16,
                6,
              ),
              blend(colour, '#ffffff', index * 0.12),
            ),
          ),
        ) + circle(fx, fy, 3, '#fff6c9')
      )
    }).join('')
  // The sill starts at 850 and covers the lower end of the window frame, which reaches 872.
  d.add(
    rect(
      0,
      850,
      1080,
      230,
      d.linear([
        [0, '#f3dcb4'],
        [0.12, '#dcb684'],
        [0.14, '#a9784e'],
        [1, '#7f5238'],
      ]),
    ),
    rect(0, 850, 1080, 28, '#fff0cf'),
  )
  // The paws at 872 rest on the sill's light strip, 850 to 878, so the cat must come after the
  // sill. No pose is given, so it sits still with open eyes.
  d.act(sittingCat(d))
  // Added after the cat, so these blossoms and the glow lie in front and frame the picture at its
  // sides.
  d.add(
    flowers(90, 820, 130, 50),
    flowers(1010, 120, 120, 60),
    flowers(60, 1010, 130, 40),
    flowers(1000, 900, 70, 24),
    d.glow(300, 60, 800, '#ffe9b0', 0.45),
  )
  return d.finish(0.14, 0.4)
}
