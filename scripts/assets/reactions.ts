/**
 * The seven animated reactions, drawn in a square of 100 by 100. Each is a function of the time
 * `time`, from 0 to 1, and ends as it began, so that it loops smoothly. GIFs have no partial
 * transparency, so rising hearts shrink instead of fading.
 */
type Reaction = (time: number) => string

const ink = '#5A2A10'
const turn = 2 * Math.PI

const wave = (time: number, cycles = 1, phase = 0) => Math.sin(turn * (time * cycles + phase))

/** 0 outside the time span, and a smooth rise to 1 and back inside it. */
const pulse = (time: number, from: number, to: number) =>
  time <= from || time >= to ? 0 : Math.sin((Math.PI * (time - from)) / (to - from)) ** 2

const round = (value: number) => Number(value.toFixed(2))

const transformAttribute = (x: number, y: number, angle = 0, scale = 1, scaleY = scale) =>
  `transform="translate(${round(50 + x)} ${round(50 + y)}) rotate(${round(angle)}) scale(${round(scale)} ${round(scaleY)}) translate(-50 -50)"`

const shades = `<defs>
  <radialGradient id="sun" cx=".42" cy=".3" r=".8"><stop offset="0" stop-color="#FFE678"/><stop offset=".6" stop-color="#FFCB3F"/><stop offset="1" stop-color="#F9A825"/></radialGradient>
  <linearGradient id="rage" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#E93D2F"/><stop offset=".55" stop-color="#F47B2C"/><stop offset="1" stop-color="#FFB83A"/></linearGradient>
  <linearGradient id="pink" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#FF7BA6"/><stop offset=".5" stop-color="#FF4E8C"/><stop offset="1" stop-color="#E92E76"/></linearGradient>
  <linearGradient id="red" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#FF7066"/><stop offset=".5" stop-color="#F44236"/><stop offset="1" stop-color="#D9264A"/></linearGradient>
</defs>`

const disc = (fill: string) => `<circle cx="50" cy="50" r="40" fill="url(#${fill})"/>`

const cheeks = (y = 58) =>
  `<g fill="#FF7A59" opacity=".45"><ellipse cx="24" cy="${y}" rx="6" ry="4"/><ellipse cx="76" cy="${y}" rx="6" ry="4"/></g>`

const stroke = (d: string, width = 4.6, colour = ink) =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

/** An eye with its glint. `open`: 0 is shut, 1 is normal. */
const eye = (x: number, y: number, open = 1, size = 1) =>
  `<ellipse cx="${x}" cy="${round(y)}" rx="${round(5 * size)}" ry="${round(Math.max(0.8, 6.6 * open * size))}" fill="${ink}"/>${
    open > 0.6
      ? `<circle cx="${round(x - 1.6)}" cy="${round(y - 2.4)}" r="${round(1.7 * size)}" fill="#fff"/>`
      : ''
  }`

/** A heart whose middle lies at 0, 0 and whose width is 40. */
const heartPath =
  'M0 18.5C-12.5 10-20 2.5-20-6.5-20-13-15.2-17.5-9.5-17.5-5.5-17.5-2-15.5 0-12 2-15.5 5.5-17.5 9.5-17.5 15.2-17.5 20-13 20-6.5 20 2.5 12.5 10 0 18.5Z'

const heart = (x: number, y: number, scale: number, angle = 0) =>
  `<g transform="translate(${round(x)} ${round(y)}) rotate(${round(angle)}) scale(${round(scale)})"><path d="${heartPath}" fill="url(#red)"/><path d="M-13.5-6.5c0-3 1.7-5 4.2-5.3" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="3.2" stroke-linecap="round"/></g>`

const like: Reaction = (time) => {
  const swing = 14 * pulse(time, 0.05, 0.45) - 7 * pulse(time, 0.4, 0.75)
  const lift = 4 * pulse(time, 0.1, 0.5)
  const spark = pulse(time, 0.3, 0.7)
  const sparks = `<g ${transformAttribute(0, 0, 0, 1 + 0.08 * spark)} opacity="${round(spark)}" stroke="#fff" stroke-width="3" stroke-linecap="round"><path d="M70 24l3.5-5M76.5 33l5.5-2.5M60 20.5l.8-5.5"/></g>`
  const hand = `<g ${transformAttribute(0, -lift, -swing)} fill="#fff"><rect x="25" y="46.5" width="10.5" height="25.5" rx="3.6"/><path d="M39.5 50.5 48 31.2c1.3-3 3.8-4.4 6.7-3.5 4.4 1.3 5.6 5.5 4.5 9.8l-1.9 7.5h12.2c4.5 0 7.3 3.7 6.4 8l-2.9 13c-1 4.5-4.3 7.4-8.8 7.4H47c-2.8 0-5.3-.8-7.5-2.4Z"/></g>`
  return disc('pink') + sparks + hand
}

const love: Reaction = (time) => {
  const beat = 0.11 * pulse(time, 0, 0.22) + 0.16 * pulse(time, 0.22, 0.52)
  const risingHeart = (start: number, x: number, size: number) => {
    const progress = (time - start) / 0.5
    return progress > 0 && progress < 1
      ? heart(
          x + 3 * wave(progress),
          38 - 28 * progress,
          size * Math.min(1, progress * 4, 3 - 3 * progress),
          12 * wave(progress),
        )
      : ''
  }
  return (
    risingHeart(0.25, 21, 0.36) +
    risingHeart(0.45, 80, 0.3) +
    heart(50, 53, 1.9 * (1 + beat - 0.03))
  )
}

const care: Reaction = (time) => {
  const sway = 5 * wave(time)
  const squeeze = 0.5 + 0.5 * wave(time, 2, -0.25)
  const hand = (side: 1 | -1) =>
    `<g transform="translate(${round(50 + side * (21.5 - 1.5 * squeeze))} 76) rotate(${side * -28})"><rect x="-9.5" y="-7" width="19" height="14" rx="7" fill="#FFC83A" stroke="#E08A1E" stroke-width="1.8"/></g>`
  return `<g ${transformAttribute(0, 0, sway)}>${disc('sun')}${cheeks(49)}${stroke('M27.5 42c2.5-4.5 9-4.5 11.5 0M61 42c2.5-4.5 9-4.5 11.5 0')}${stroke('M42.5 49.5c3.5 4.5 11.5 4.5 15 0', 4.2)}${heart(50, 74, 0.86 + 0.07 * squeeze)}${hand(-1)}${hand(1)}</g>`
}

const haha: Reaction = (time) => {
  const laugh = 0.5 + 0.5 * wave(time, 3)
  const deep = 19 + 6 * laugh
  const mouth = `M26.5 52.5c0-1.5 1-2.5 2.5-2.5h42c1.5 0 2.5 1 2.5 2.5C73.5 ${round(52.5 + deep)} 63 ${round(54 + deep)} 50 ${round(54 + deep)}S26.5 ${round(52.5 + deep)} 26.5 52.5Z`
  const tear = (side: 1 | -1) =>
    `<path transform="translate(${50 + side * 34} ${round(46 - 3 * laugh)}) scale(${side} 1) rotate(-24)" d="M0-7C4-1.5 5.5 1 5.5 4a5.5 5.5 0 0 1-11 0C-5.5 1-4-1.5 0-7Z" fill="#4FB8F5" stroke="#fff" stroke-width="1.4"/>`
  return `<g ${transformAttribute(0, -2.5 * laugh, 7 * wave(time))}>${disc('sun')}${stroke('M24.5 31.5 37.5 37 25 42.5M75.5 31.5 62.5 37 75 42.5', 4.8)}<clipPath id="mouth"><path d="${mouth}"/></clipPath><g clip-path="url(#mouth)"><rect x="20" y="45" width="60" height="45" fill="#7A1F1A"/><ellipse cx="50" cy="${round(58 + deep)}" rx="15" ry="11" fill="#FF6B7D"/><rect x="28" y="46" width="44" height="10.5" rx="3" fill="#fff"/></g>${tear(-1)}${tear(1)}</g>`
}

const wow: Reaction = (time) => {
  const gasp = pulse(time, 0.05, 0.85)
  const brow = 27 - 5 * gasp
  return `<g ${transformAttribute(0, -2.5 * gasp, 0, 1 + 0.03 * gasp)}>${disc('sun')}${stroke(`M26 ${round(brow + 2)}c2.5-4 8.5-5 12-2.5M74 ${round(brow + 2)}c-2.5-4-8.5-5-12-2.5`, 4)}${eye(33, 43, 1 + 0.12 * gasp, 1.12)}${eye(67, 43, 1 + 0.12 * gasp, 1.12)}<ellipse cx="50" cy="68" rx="${round(8.5 + 2 * gasp)}" ry="${round(9 + 5 * gasp)}" fill="#7A1F1A"/><ellipse cx="50" cy="${round(73 + 4 * gasp)}" rx="${round(5.5 + 1.5 * gasp)}" ry="4" fill="#FF6B7D"/></g>`
}

const sad: Reaction = (time) => {
  const fall = time < 0.75 ? time / 0.75 : 1
  const grown = Math.min(1, fall * 3)
  const fade = Math.min(1, (1 - fall) * 4)
  const sob = wave(time, 2)
  const tear = `<path transform="translate(68.5 ${round(53 + 24 * fall ** 1.8)}) scale(${round(0.3 + 0.8 * grown)})" opacity="${round(fade)}" d="M0-9C5-2 7 1 7 4.7a7 7 0 0 1-14 0C-7 1-5-2 0-9Z" fill="#4FB8F5" stroke="#fff" stroke-width="1.2"/>`
  return `<g ${transformAttribute(0, 0.8 * sob, -4)}>${disc('sun')}${stroke('M24.5 35.5c4-.5 8.5-3 11-6.5M75.5 35.5c-4-.5-8.5-3-11-6.5', 4)}${eye(33, 46)}${eye(67, 46)}${stroke(`M38 ${round(71 + 0.8 * sob)}c4-7.5 20-7.5 24 0`)}${tear}</g>`
}

const angry: Reaction = (time) => {
  const fume = pulse(time, 0.15, 0.85)
  const shake = 2.2 * fume * wave(time, 8)
  const brow = 2 * fume
  const puff = (side: 1 | -1) =>
    `<g transform="translate(${round(50 + side * (36 + 9 * fume))} ${round(22 - 7 * fume)}) scale(${round(0.4 + 0.7 * fume)})" opacity="${round(Math.min(1, fume * 1.5))}" fill="#FFD0B8"><circle r="5"/><circle cx="${side * 5}" cy="-3.5" r="4"/><circle cx="${side * 1}" cy="-6" r="3.6"/></g>`
  return `${puff(-1)}${puff(1)}<g ${transformAttribute(shake, 1.5 * fume)}>${disc('rage')}${eye(34, 51, 0.86)}${eye(66, 51, 0.86)}${stroke(`M23.5 ${round(36.5 + brow)}c6 .5 11.5 3 15.5 7M76.5 ${round(36.5 + brow)}c-6 .5-11.5 3-15.5 7`, 5)}${stroke('M38.5 71c4.5-6 18.5-6 23 0', 5)}</g>`
}

const picture = (drawing: string, crop: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${crop} ${crop} ${100 - 2 * crop} ${100 - 2 * crop}">${shades}${drawing}</svg>`

interface ReactionFiles {
  draw: Reaction
  /** The time of the frame that is used as the still picture. */
  stillAt: number
  still: string
  animated: string
}

export const reactions: ReactionFiles[] = [
  { draw: like, stillAt: 0, still: 'like', animated: 'like_react' },
  { draw: love, stillAt: 0.1, still: 'love', animated: 'love_react' },
  { draw: care, stillAt: 0, still: 'care', animated: 'care_react' },
  { draw: haha, stillAt: 0, still: 'haha', animated: 'laughing_react' },
  { draw: wow, stillAt: 0.2, still: 'wow', animated: 'wow_react' },
  { draw: sad, stillAt: 0.42, still: 'sad', animated: 'crying_react' },
  { draw: angry, stillAt: 0, still: 'angry', animated: 'angry_react' },
]

/** Still pictures are cropped to the face, as they are shown small. Animations need more room. */
export const reactionStill = ({ draw, stillAt }: ReactionFiles) => picture(draw(stillAt), 8)
export const reactionFrame = ({ draw }: ReactionFiles, time: number) => picture(draw(time), 0)
