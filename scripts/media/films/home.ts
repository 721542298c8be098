/*
 * Describes two films set at home, a cat that follows a butterfly and a kettle that fills a cup of
 * tea. Each act is a timeline: eased ramps, often one minus another, switch a movement on and off
 * again at set seconds. Several ramps depend on each other's times, so shifting one usually means
 * shifting its partners. No state passes between frames.
 */
import { circle, ellipse, group, path, place, Random, stroke, times } from '../drawing'
import { gingerCat, sittingCat } from '../photos/cat'
import { rainyWindow } from '../photos/window'
import { between, ease, type Film, pop } from './film'

/** The cat watches a butterfly and decides against it. */
export const catWindow: Film = {
  width: 540,
  height: 960,
  seconds: 6,
  tune: 'small-bells',
  stage: gingerCat(true),
  view: [300, 56, 576, 1024],
  act: (d, time) => {
    // A peak of 1 at the given moment, falling to 0 within 0.14 s on either side; 0.07 s away it
    // is 0.5.
    const blinkAt = (moment: number) => Math.max(0, 1 - Math.abs(time - moment) / 0.14)
    // Two short blinks, then the eyes close from 5.1 s on and stay shut. The factor 1.15 with its
    // cap below holds them fully closed for a moment instead of a single instant.
    const blink = Math.max(blinkAt(0.9), blinkAt(3.9), ease(time, 5.1, 5.5))
    // Rises to 1 by 2.2 s, holds until 3.1 s and is back at 0 by 4 s.
    const look = ease(time, 1.2, 2.2) - ease(time, 3.1, 4)
    d.add(
      sittingCat(d, {
        blink: Math.min(1, blink * 1.15),
        tail: Math.sin(time * 2.2) * 0.9,
        tilt: -7 * look + 5 * (ease(time, 2.4, 3.2) - ease(time, 3.8, 4.6)),
      }),
    )
    // The butterfly crosses from x 250 to 940 in five seconds. The share is not limited to 1, so
    // it flies on; it has left the view, which ends at 876, about half a second before the cat's
    // eyes start to close.
    const flight = time / 5
    const [x, y] = [
      between(250, 940, flight),
      220 - Math.sin(flight * 7) * 70 + Math.sin(time * 9) * 10,
    ]
    // Stays between 0.35 and 1, so the wings narrow but never vanish. One half is drawn twice, the
    // second time with a negative scale as its mirror image.
    const wing = 0.35 + Math.abs(Math.sin(time * 15)) * 0.65
    const half =
      path(
        'M0 0C10 -46 66 -58 64 -18C62 6 24 10 0 0C26 10 44 34 24 42C8 46 0 20 0 0Z',
        '#3f7fd0',
        'stroke="#1d3a7a" stroke-width="4"',
      ) + circle(42, -24, 7, '#ffe9a0')
    d.add(
      `<g transform="translate(${x.toFixed(1)} ${y.toFixed(1)}) rotate(12)"><g transform="scale(${wing.toFixed(3)} 1)">${half}</g><g transform="scale(${(-wing).toFixed(3)} 1)">${half}</g>${stroke('M0 -16L0 24M0 -16l-9 -16M0 -16l9 -16', '#1a2238', 5)}</g>`,
    )
    // The end time lies after the film's six seconds, so the word never shrinks away.
    const size = pop(time, 5.2, 7)
    if (size > 0)
      d.add(
        place(
          '<text font-size="92" font-weight="700" font-family="Roboto" fill="#ffffff" stroke="#7a3a1a" stroke-width="3">z z z</text>',
          640,
          190 - (time - 5.2) * 40,
          size,
          -12,
        ),
      )
  },
}

/** Milk tea in ten seconds. */
export const teaTime: Film = {
  width: 540,
  height: 960,
  seconds: 10,
  tune: 'roof-guitar',
  stage: rainyWindow(true),
  view: [452, 290, 596, 1060],
  act: (d, time) => {
    const random = new Random(6)
    d.add(
      group(
        times(17, () => {
          const [x, start, speed] = [
            random.between(570, 1000),
            random.next(),
            random.between(0.07, 0.2),
          ]
          // Drops run from y 390 to 960 and start over at the top. The clip around the group cuts
          // off their trails, which would otherwise be seen above the glass.
          const y = 390 + ((start + time * speed) % 1) * 570
          return (
            stroke(`M${x} ${y - 70}q4 34 0 66`, '#e6f0ff', 5, 'opacity=".2"') +
            ellipse(x, y, 7, 10, '#cfe0f7', 'opacity=".75"') +
            circle(x - 2, y - 4, 2.4, '#ffffff')
          )
        }),
        `clip-path="${d.clip(path('M560 384H1016V966H560Z', '#000'))}"`,
      ),
    )
    // The level of the tea, from 0 to 1. Half full, at 4.25 s, the surface lies at 1114 with a
    // radius of 58; when full it reaches 70, the width of the pale ellipse beneath it.
    const full = ease(time, 2.3, 6.2)
    const rim = 1107
    d.add(
      ellipse(806, rim + 2.5, 70, 14, '#dfe3ea'),
      ellipse(806, rim + 11 - full * 8, 46 + full * 24, 8 + full * 6, '#b4692f'),
      ellipse(790, rim + 8 - full * 7, 18 * full, 3.4 * full, '#e0a468'),
    )
    // Tilts the kettle from 1.3 s, holds it, and sets it upright again between 6 and 6.8 s. The
    // kettle arrives just as the tilt begins and leaves only once it has ended.
    const tip = ease(time, 1.3, 2.2) - ease(time, 6, 6.8)
    const [kx, ky] = [between(330, 640, ease(time, 0.2, 1.3)) - 360 * ease(time, 6.8, 8), 900]
    // Tea flows only near the full tilt, from about 2.0 to 6.2 s, which has to match the rise of
    // the level above. The stream is added before the kettle, so the spout hides its upper end.
    if (tip > 0.9) {
      const wobble = Math.sin(time * 26) * 1.6
      d.add(
        stroke(
          `M790 ${ky + 34}C${804 + wobble} ${ky + 70} ${806 - wobble} ${rim - 70} 806 ${rim + 4}`,
          '#c07a3c',
          13,
        ),
        stroke(
          `M792 ${ky + 40}C${804 + wobble} ${ky + 74} ${806 - wobble} ${rim - 66} 804 ${rim}`,
          '#e8b27a',
          4,
        ),
      )
    }
    const kettle = group([
      path('M58 -24L150 -92L166 -78L84 40Z', '#a8b4bf'),
      path('M150 -92L166 -78L158 -70L142 -86Z', '#5a6672'),
      stroke('M-70 -60C-90 -170 70 -170 56 -62', '#3a2a24', 15),
      path(
        'M-96 10C-98 -50 -62 -82 -8 -82C48 -82 82 -50 82 10C82 56 50 72 -8 72C-64 72 -94 56 -96 10Z',
        d.linear(
          [
            [0, '#f2f6f9'],
            [0.4, '#b9c4ce'],
            [1, '#6a7682'],
          ],
          30,
        ),
      ),
      path('M-46 -78C-40 -98 28 -98 34 -78Z', '#8f9ba6'),
      circle(-6, -102, 11, '#3a2a24'),
      stroke('M-74 -8C-70 -40 -52 -58 -30 -62', '#ffffff', 9, 'opacity=".8"'),
      stroke('M-92 30C-60 44 50 44 78 30', '#5a6672', 4, 'opacity=".6"'),
    ])
    d.add(place(kettle, kx, ky + 8, 1.06, tip * 40))
    // The steam fades in while the cup is filling.
    const warm = ease(time, 3, 5)
    d.add(
      group(
        times(4, (index) => {
          const [x, sway] = [776 + index * 20, Math.sin(time * 1.5 + index) * 16]
          // Each wisp climbs 60 and starts again after about 3.1 s. The four are a quarter of a
          // cycle apart, so they do not jump back together.
          const rise = ((time * 0.32 + index * 0.25) % 1) * 60
          return stroke(
            `M${x} ${rim - 20 - rise}C${x - 22 + sway} ${rim - 100 - rise} ${x + 22 + sway} ${rim - 150 - rise} ${x + sway * 0.6} ${rim - 250 - rise}`,
            '#ffffff',
            15,
            `opacity="${(0.4 * warm).toFixed(2)}"`,
          )
        }),
        `filter="${d.blur(9)}"`,
      ),
    )
    // As the end time is one second past the film, the sign is still at full size in the last
    // frame.
    const size = pop(time, 7.6, 11)
    if (size > 0)
      d.add(
        place(
          [
            path(
              'M-210 -70C-120 -96 120 -96 210 -70C236 -20 236 30 206 66C110 92 -110 92 -206 66C-236 30 -236 -20 -210 -70Z',
              '#fff6e0',
              'stroke="#b4692f" stroke-width="8"',
            ),
            '<text y="28" text-anchor="middle" font-size="84" font-weight="600" font-family="Noto Sans Bengali, Lohit Bengali" fill="#7a3f1a">চা হবে?</text>',
          ],
          750,
          620,
          size,
          -4,
        ),
      )
  },
}
