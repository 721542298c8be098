export type Point = readonly [number, number]
type Stop = readonly [offset: number, colour: string, opacity?: number]

/** Numbers that look random and are the same at every run, so that a picture never changes by itself. */
export class Random {
  constructor(private state: number) {}

  next(): number {
    this.state = (this.state + 0x6d2b79f5) | 0
    let t = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }

  between(from: number, to: number): number {
    return from + (to - from) * this.next()
  }

  whole(from: number, to: number): number {
    return Math.floor(this.between(from, to + 1))
  }

  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.next() * list.length)] as T
  }

  chance(share: number): boolean {
    return this.next() < share
  }
}

export const times = <T>(count: number, make: (index: number) => T): T[] =>
  Array.from({ length: Math.max(0, Math.round(count)) }, (_, index) => make(index))

/** Short numbers keep the drawings readable when one of them has to be looked at. */
const n = (value: number): string => String(Math.round(value * 100) / 100)

/** A picture made of vectors. Gradients and filters are defined where they are used. */
export class Drawing {
  readonly random: Random
  private readonly defs: string[] = []
  private readonly known = new Map<string, string>()
  private readonly body: string[] = []

  constructor(
    readonly width: number,
    readonly height: number,
    seed = 1,
    /** A stage is the same picture without those who move: films put them in again. */
    private readonly isStage = false,
  ) {
    this.random = new Random(seed)
  }

  add(...parts: (string | string[])[]): this {
    this.body.push(...parts.flat())
    return this
  }

  /** Adds what a stage leaves out. */
  act(...parts: (string | string[])[]): this {
    return this.isStage ? this : this.add(...parts)
  }

  /** Adds a definition once and gives the reference to it. */
  define(make: (id: string) => string): string {
    const text = make('ID')
    const before = this.known.get(text)
    if (before) return before
    const id = `d${this.known.size}`
    this.defs.push(make(id))
    this.known.set(text, `url(#${id})`)
    return `url(#${id})`
  }

  private stops(stops: Stop[]): string {
    return stops
      .map(
        ([at, colour, opacity = 1]) =>
          `<stop offset="${n(at)}" stop-color="${colour}" stop-opacity="${n(opacity)}"/>`,
      )
      .join('')
  }

  /** From top to bottom; other directions by `angle` in degrees, 0 being left to right. */
  linear(stops: Stop[], angle = 90): string {
    const turn = `rotate(${angle - 90} .5 .5)`
    return this.define(
      (id) =>
        `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1" gradientTransform="${turn}">${this.stops(stops)}</linearGradient>`,
    )
  }

  radial(stops: Stop[], cx = 0.5, cy = 0.5, r = 0.5): string {
    return this.define(
      (id) =>
        `<radialGradient id="${id}" cx="${n(cx)}" cy="${n(cy)}" r="${n(r)}">${this.stops(stops)}</radialGradient>`,
    )
  }

  filter(content: string, room = 0.3): string {
    const box = `x="${-room}" y="${-room}" width="${1 + 2 * room}" height="${1 + 2 * room}"`
    return this.define(
      (id) => `<filter id="${id}" ${box} color-interpolation-filters="sRGB">${content}</filter>`,
    )
  }

  blur(radius: number, upright = radius): string {
    return this.filter(`<feGaussianBlur stdDeviation="${n(radius)} ${n(upright)}"/>`, 0.6)
  }

  /** Edges that waver as if drawn by hand, or as a reflection does. */
  waver(strength: number, across = 0.02, down = across): string {
    return this.filter(
      `<feTurbulence type="fractalNoise" baseFrequency="${across} ${down}" numOctaves="3" seed="4"/>` +
        `<feDisplacementMap in="SourceGraphic" scale="${n(strength)}" xChannelSelector="R" yChannelSelector="G"/>`,
      0.1,
    )
  }

  /** Light from the upper left over a rough surface, mixed into the shape's own colours. */
  rough(depth: number, grain = 0.04, azimuth = 225): string {
    return this.filter(
      `<feTurbulence type="fractalNoise" baseFrequency="${grain}" numOctaves="4" seed="8" result="noise"/>` +
        `<feDiffuseLighting in="noise" surfaceScale="${n(depth)}" lighting-color="#fff" result="light">` +
        `<feDistantLight azimuth="${azimuth}" elevation="55"/></feDiffuseLighting>` +
        '<feComposite in="light" in2="SourceGraphic" operator="arithmetic" k1="1.22" k2="0" k3="0" k4="0"/>' +
        '<feComposite in2="SourceGraphic" operator="in"/>',
      0,
    )
  }

  clip(shape: string): string {
    return this.define((id) => `<clipPath id="${id}">${shape}</clipPath>`)
  }

  mask(shape: string): string {
    return this.define((id) => `<mask id="${id}">${shape}</mask>`)
  }

  fill(paint: string, extra = ''): string {
    return `<rect width="${this.width}" height="${this.height}" fill="${paint}" ${extra}/>`
  }

  /** A soft light without an edge. */
  glow(x: number, y: number, radius: number, colour: string, strength = 0.8): string {
    const paint = this.radial([
      [0, colour, strength],
      [0.35, colour, strength * 0.45],
      [1, colour, 0],
    ])
    return `<circle cx="${n(x)}" cy="${n(y)}" r="${n(radius)}" fill="${paint}" style="mix-blend-mode:screen"/>`
  }

  /** Clouds, mist or smoke in a box. `density` is the share of the sky they cover. */
  clouds(
    box: readonly [x: number, y: number, width: number, height: number],
    colour: string,
    { density = 0.5, stretch = 3, scale = 0.004, seed = 1, soft = 3 } = {},
  ): string {
    const [x, y, width, height] = box
    const parts = [0, 2, 4].map((at) => Number.parseInt(colour.slice(1 + at, 3 + at), 16) / 255)
    const [r, g, b] = parts.map((value) => value.toFixed(3))
    const vapour = this.filter(
      `<feTurbulence type="fractalNoise" baseFrequency="${scale} ${scale * stretch}" numOctaves="5" seed="${seed}"/>` +
        `<feColorMatrix values="0 0 0 0 ${r}  0 0 0 0 ${g}  0 0 0 0 ${b}  ${soft} 0 0 0 ${n(-soft * (0.72 - density * 0.44))}"/>` +
        '<feComposite in2="SourceGraphic" operator="in"/>',
      0,
    )
    const fade = this.linear([
      [0, '#fff', 0],
      [0.3, '#fff'],
      [0.7, '#fff'],
      [1, '#fff', 0],
    ])
    return `<rect x="${n(x)}" y="${n(y)}" width="${n(width)}" height="${n(height)}" fill="${fade}" filter="${vapour}"/>`
  }

  /** Paper grain and darker corners, which bring all parts of a picture together. */
  finish(grain = 0.16, corners = 0.35): this {
    const paper = this.filter(
      '<feTurbulence type="fractalNoise" baseFrequency=".7" numOctaves="2" seed="2"/>' +
        '<feColorMatrix values="0 0 0 0 .5  0 0 0 0 .5  0 0 0 0 .5  1.6 0 0 0 -.45"/>',
      0,
    )
    const edge = this.radial(
      [
        [0.55, '#1a1030', 0],
        [1, '#1a1030', corners],
      ],
      0.5,
      0.5,
      0.75,
    )
    return this.add(
      this.fill('#000', `filter="${paper}" opacity="${grain}" style="mix-blend-mode:soft-light"`),
      this.fill(edge),
    )
  }

  /** The whole picture, or a part of it at another size. */
  toSvg(
    view: readonly [x: number, y: number, width: number, height: number],
    width: number,
    height: number,
  ): string {
    return `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width}" height="${height}" viewBox="${view.join(' ')}"><defs>${this.defs.join('')}</defs>${this.body.join('\n')}</svg>`
  }

  toString(): string {
    return this.toSvg([0, 0, this.width, this.height], this.width, this.height)
  }
}

/** A smooth line through all points. */
export const curve = (points: readonly Point[], closed = false): string => {
  const count = points.length
  const at = (index: number): Point =>
    (closed
      ? points[(index + count) % count]
      : points[Math.min(Math.max(index, 0), count - 1)]) as Point
  const start = at(0)
  const steps = times(closed ? count : count - 1, (index) => {
    const [before, from, to, after] = [at(index - 1), at(index), at(index + 1), at(index + 2)]
    const first = [from[0] + (to[0] - before[0]) / 6, from[1] + (to[1] - before[1]) / 6] as const
    const second = [to[0] - (after[0] - from[0]) / 6, to[1] - (after[1] - from[1]) / 6] as const
    return `C${[...first, ...second, ...to].map(n).join(' ')}`
  })
  return `M${n(start[0])} ${n(start[1])}${steps.join('')}${closed ? 'Z' : ''}`
}

export const line = (points: readonly Point[], closed = false): string =>
  `M${points.map(([x, y]) => `${n(x)} ${n(y)}`).join('L')}${closed ? 'Z' : ''}`

/** A roundish shape that no compass has drawn. */
export const blob = (
  random: Random,
  x: number,
  y: number,
  rx: number,
  ry = rx,
  uneven = 0.15,
  corners = 9,
): string =>
  curve(
    times(corners, (index) => {
      const angle = (index / corners) * Math.PI * 2
      const reach = 1 + random.between(-uneven, uneven)
      return [x + Math.cos(angle) * rx * reach, y + Math.sin(angle) * ry * reach] as const
    }),
    true,
  )

/** The outline of hills from the left edge to the right, closed along the bottom. */
export const ridge = (
  random: Random,
  width: number,
  top: number,
  height: number,
  bottom: number,
  steps = 9,
): string => {
  const points = times(
    steps + 1,
    (index) =>
      [
        (index / steps) * (width + 80) - 40,
        top + random.between(-height, height) * (index % 2 ? 1 : 0.35),
      ] as const,
  )
  return `${curve(points)}L${n(width + 40)} ${n(bottom)}L-40 ${n(bottom)}Z`
}

export const path = (d: string, fill: string, extra = ''): string =>
  `<path d="${d}" fill="${fill}" ${extra}/>`

export const stroke = (d: string, colour: string, width: number, extra = ''): string =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${n(width)}" stroke-linecap="round" stroke-linejoin="round" ${extra}/>`

export const circle = (x: number, y: number, r: number, fill: string, extra = ''): string =>
  `<circle cx="${n(x)}" cy="${n(y)}" r="${n(r)}" fill="${fill}" ${extra}/>`

export const ellipse = (
  x: number,
  y: number,
  rx: number,
  ry: number,
  fill: string,
  extra = '',
): string =>
  `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(rx)}" ry="${n(ry)}" fill="${fill}" ${extra}/>`

export const rect = (
  x: number,
  y: number,
  width: number,
  height: number,
  fill: string,
  extra = '',
): string =>
  `<rect x="${n(x)}" y="${n(y)}" width="${n(width)}" height="${n(height)}" fill="${fill}" ${extra}/>`

/** Puts a part that is drawn around 0, 0 where it belongs. */
export const place = (
  part: string | string[],
  x: number,
  y: number,
  scale = 1,
  turn = 0,
  extra = '',
): string => {
  const flip = scale < 0 ? -1 : 1
  const content = Array.isArray(part) ? part.join('') : part
  return `<g transform="translate(${n(x)} ${n(y)}) rotate(${n(turn)}) scale(${n(scale)} ${n(scale * flip)})" ${extra}>${content}</g>`
}

export const group = (parts: string | string[], extra = ''): string =>
  `<g ${extra}>${Array.isArray(parts) ? parts.join('') : parts}</g>`

/** A colour between two others, both "#rrggbb". */
export const blend = (from: string, to: string, share: number): string => {
  const part = (colour: string, index: number) =>
    Number.parseInt(colour.slice(1 + index * 2, 3 + index * 2), 16)
  const mixed = times(3, (index) =>
    Math.round(part(from, index) + (part(to, index) - part(from, index)) * share),
  )
  return `#${mixed.map((value) => Math.min(255, Math.max(0, value)).toString(16).padStart(2, '0')).join('')}`
}
