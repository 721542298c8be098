/*
 * Describes two country films, boats on an evening river and clouds drifting below a hill. As
 * every frame is drawn from scratch, motion comes only from the time passed in, while seeds that
 * never change hold birds, glints and cloud shapes steady between frames. Both films share the
 * flock of birds.
 */
import { ellipse, group, path, place, Random, stroke, times } from '../drawing'
import { hillSunrise } from '../photos/hills'
import { riverBoats } from '../photos/river'
import { boat } from '../props'
import { between, type Film } from './film'

/**
 * The seed is fixed inside, so every flock has the same formation; only place, colour and count
 * differ.
 */
const flock = (time: number, x: number, y: number, colour: string, count = 7): string => {
  const random = new Random(8)
  return times(count, (index) => {
    // Wing tips sit at the bird's height minus this value, so the wings beat between 7 above and 7
    // below the body. The index shifts the beat from bird to bird.
    const flap = Math.sin(time * 9 + index * 1.7) * 7
    const [bx, by] = [
      x + random.between(-90, 90),
      y + random.between(-40, 40) + Math.sin(time + index) * 6,
    ]
    return stroke(
      `M${bx - 15} ${by - flap}Q${bx - 6} ${by - flap * 0.4 - 3} ${bx} ${by}Q${bx + 6} ${by - flap * 0.4 - 3} ${bx + 15} ${by - flap}`,
      colour,
      3,
    )
  }).join('')
}

/** Boats on their way home. */
export const riverEvening: Film = {
  width: 960,
  height: 540,
  seconds: 8,
  tune: 'river-flute',
  stage: riverBoats(true),
  view: [0, 110, 1440, 810],
  act: (d, time) => {
    const sailing = { skin: '#3a2030', top: '#5a2f45', bottom: '#43263c', hair: '#241322' }
    // Draws a boat over its own rippled reflection. The mirror line lies 13 × scale below y: for y
    // = 744 and scale 1.4 that is 762.2. The phase keeps the boats from rocking in step.
    const float = (part: string, x: number, y: number, scale: number, phase: number) => {
      const [bob, roll] = [
        Math.sin(time * 1.5 + phase) * 4 * scale,
        Math.sin(time * 1.1 + phase) * 1.4,
      ]
      const broken = d.waver(18 + Math.sin(time * 2 + phase) * 5, 0.01, 0.08)
      d.add(
        group(
          place(part, x, y + bob, scale, roll),
          `transform="translate(0 ${2 * y + 26 * scale}) scale(1 -1)" opacity=".4" filter="${broken}"`,
        ),
        place(part, x, y + bob, scale, roll),
      )
    }
    // The boats go from far to near, each lower, larger and faster than the last, and the nearest
    // is painted on top.
    float(boat({ wood: '#4e2d45', sail: '#f0a469' }), 1260 - time * 9, 530, 0.34, 1)
    float(boat({ wood: '#5b3448', sail: '#d9705f', rower: sailing }), 250 + time * 17, 566, 0.52, 2)
    float(
      boat({
        wood: '#51293a',
        roof: '#a9683f',
        rower: { skin: '#5d3529', top: '#b8443c', bottom: '#2f4a6b', hair: '#1c1014' },
      }),
      between(560, 860, time / 8),
      744,
      1.4,
      0,
    )
    const random = new Random(4)
    d.add(
      group(
        times(70, () => {
          // The power crowds the glints towards the far end: 0.5 becomes about 0.38, which lands
          // at y = 639. Spread and size grow with depth, giving a path of light that widens
          // towards the viewer.
          const [depth, side, phase] = [
            random.next() ** 1.4,
            random.between(-1, 1),
            random.between(0, 6.283),
          ]
          // The negative half of the wave is cut to zero, so each glint is dark for half of its
          // cycle of about 2.1 s.
          const light = Math.max(0, Math.sin(time * 3 + phase))
          return ellipse(
            930 + side * (40 + depth * 280),
            480 + depth * 420,
            12 + depth * 44,
            1.4 + depth * 3.4,
            '#fff2c4',
            `opacity="${(light * 0.85).toFixed(2)}"`,
          )
        }),
      ),
      flock(time, 340 + time * 38, 250 - time * 5, '#4a3358'),
    )
  },
}

/** The clouds below Sajek begin to move. */
export const hillClouds: Film = {
  width: 540,
  height: 960,
  seconds: 12,
  tune: 'fog',
  stage: hillSunrise(),
  view: [170, 60, 776, 1380],
  act: (d, time) => {
    // The same seed gives the same bank in each frame, so it only slides. Its width leaves room
    // for that: the fastest bank has moved 504 by the end and still reaches past the right edge of
    // the view.
    const drift = (y: number, height: number, speed: number, seed: number, strength: number) =>
      group(
        d.clouds([-40, y, 1900, height], '#fff4ec', {
          density: 0.6,
          stretch: 3.4,
          scale: 0.0042,
          seed,
          soft: 3.4,
        }),
        `transform="translate(${(-40 - time * speed).toFixed(2)} 0)" opacity="${strength}"`,
      )
    // The cottage and the slope are nearer than the clouds.
    const behind = d.clip(path('M170 0H1000V1290L660 1276L452 1200V940H170Z', '#000'))
    // The clip sits on the outer group and the movement on the inner ones, so the cut-out stays
    // put while the clouds slide behind it. Lower banks move faster, which reads as nearer.
    d.add(
      group(
        [drift(690, 170, 14, 91, 0.6), drift(850, 210, 26, 92, 0.7), drift(980, 190, 42, 93, 0.75)],
        `clip-path="${behind}"`,
      ),
      flock(time, 330 + time * 34, 470 - time * 9, '#4f4f86'),
      d.glow(640, 640, 330 + Math.sin(time * 0.8) * 26, '#fff0c0', 0.3),
    )
  },
}
