/**
 * People for the illustrations, built from simple shapes around one point: the middle of the face.
 */

export const placeAt = (x: number, y: number, drawing: string, angle = 0, scale = 1) =>
  `<g transform="translate(${x} ${y})${angle ? ` rotate(${angle})` : ''}${scale === 1 ? '' : ` scale(${scale})`}">${drawing}</g>`

export const mirrored = (x: number, drawing: string) =>
  `<g transform="translate(${x} 0) scale(-1 1)">${drawing}</g>`

/** A thick rounded line: arms, legs, handlebars. */
export const limb = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

export const shape = (path: string, colour: string, more = '') =>
  `<path d="${path}" fill="${colour}"${more ? ` ${more}` : ''}/>`

export const skin = {
  light: ['#D99A6C', '#C17F54'],
  warm: ['#C68255', '#AB6A41'],
  deep: ['#9C5F3C', '#824B2D'],
} as const

type Skin = keyof typeof skin

interface Head {
  skin: Skin
  hair: 'short' | 'curly' | 'long' | 'bun' | 'braid' | 'scarf' | 'cap' | 'grey'
  /** Colour of the scarf or cap, or of the ornament in the hair. */
  wear?: string
  /** Where the face looks: -1 left, 0 ahead, 1 right. */
  look?: number
  mouth?: 'smile' | 'laugh' | 'open'
  beard?: string
  glasses?: boolean
}

const dark = '#2B1B2E'

export function head(options: Head): string {
  const { hair, look = 0, mouth = 'smile', wear = '#FF4E8C' } = options
  const [face, shade] = skin[options.skin]
  const turn = look * 4
  const colour = hair === 'grey' ? '#D9D4DA' : dark
  const fringe = {
    short: `M-18.5 0C-21-13-14-22.5-1-23 12-23.5 21-15 18.5-1 17-5.5 15-8.5 12-10.5 4-7-8-7.5-13-10-16-7.5-17.5-4-18.5 0Z`,
    grey: `M-18.5 0C-20.5-12-14-21.5-1-22 12-22 20.5-14 18.5-1 17-5 15.5-8 13.5-10.5 5-13-6-13-13.5-10.5-16-7.5-17.5-4-18.5 0Z`,
    long: `M-18.5 2C-21-13-13-23 0-23S21-13 18.5 2C17.5-5 14.5-11 ${5 + turn}-15.5 0-11-15-8-18.5 2Z`,
  }
  const back: Record<Head['hair'], string> = {
    short: '',
    grey: '',
    curly: '',
    cap: '',
    long: shape(
      'M-20-4C-21-19-11-25 0-25S21-19 20-4C21 10 24 22 21 33 8 38-8 38-21 33-24 22-21 10-20-4Z',
      colour,
    ),
    bun: `${shape('M-19.5 2C-21-16-11-24.5 0-24.5S21-16 19.5 2C18 10-18 10-19.5 2Z', colour)}<circle cx="${-look * 15}" cy="-21" r="10" fill="${colour}"/><circle cx="${-look * 15 - 7}" cy="-15" r="4.5" fill="${wear}"/><circle cx="${-look * 15 + 1}" cy="-13" r="4" fill="#fff"/>`,
    braid: `${shape('M-19.5 2C-21-16-11-24.5 0-24.5S21-16 19.5 2C18 12-18 12-19.5 2Z', colour)}${limb(`M${-look * 15} 8C${-look * 22} 18 ${-look * 20} 30 ${-look * 16} 42`, colour, 9)}<circle cx="${-look * 16}" cy="44" r="4.5" fill="${wear}"/>`,
    scarf: shape(
      'M-22-2C-23-18-12-26.5 0-26.5S23-18 22-2C22 10 27 22 30 33 12 42-12 42-30 33-27 22-22 10-22-2Z',
      wear,
    ),
  }
  const front: Record<Head['hair'], string> = {
    short: shape(fringe.short, colour),
    grey: shape(fringe.grey, colour),
    curly: `<g fill="${colour}"><circle cx="-14" cy="-12" r="7.5"/><circle cx="-5" cy="-17" r="8.5"/><circle cx="6" cy="-17" r="8.5"/><circle cx="14.5" cy="-11" r="7.5"/><circle cx="-17.5" cy="-5" r="4.5"/><circle cx="17.5" cy="-4" r="4.5"/></g>`,
    cap: shape('M-18.5-7C-18.5-18-11-24 0-24S18.5-18 18.5-7C8-11-8-11-18.5-7Z', wear),
    long: shape(fringe.long, colour),
    bun: shape(fringe.long, colour),
    braid: shape(fringe.long, colour),
    scarf: `<path d="M-18.5 1C-18.5-13-11-20.5 0-20.5S18.5-13 18.5 1C18.5 13 10 20.5 0 20.5S-18.5 13-18.5 1Z" fill="none" stroke="${wear}" stroke-width="6"/>${shape('M-18 10C-9 24 9 24 18 10 24 19 28 27 31 34 14 43-14 43-31 34-28 27-24 19-18 10Z', wear)}<path d="M-19 15C-7 29 10 29 21 17" fill="none" stroke="#000" stroke-opacity=".12" stroke-width="3" stroke-linecap="round"/>`,
  }
  const ears =
    hair === 'scarf' || hair === 'long'
      ? ''
      : `<ellipse cx="-17.5" cy="1" rx="4" ry="5" fill="${shade}"/><ellipse cx="17.5" cy="1" rx="4" ry="5" fill="${shade}"/>`
  const mouths = {
    smile: `<path d="M${turn - 5.5} 9.5c3 3.8 8 3.8 11 0" fill="none" stroke="${options.beard ? '#fff' : dark}" stroke-width="1.8" stroke-linecap="round"/>`,
    laugh: `<path d="M${turn - 6.5} 8h13c0 5-2.8 7.5-6.5 7.5S${turn - 6.5} 13 ${turn - 6.5} 8Z" fill="#7A1F2B"/><path d="M${turn - 5.5} 8h11v2.3h-11Z" fill="#fff"/>`,
    open: `<ellipse cx="${turn}" cy="11" rx="3.2" ry="3.8" fill="#7A1F2B"/>`,
  }
  const beard = options.beard
    ? shape(
        'M-17.5-1C-18.5 15-10 24.5 0 24.5S18.5 15 17.5-1C16 5 13 8.5 8 7 4 5.8-4 5.8-8 7-13 8.5-16 5-17.5-1Z',
        options.beard,
      )
    : ''
  const cheek = (side: number) =>
    Math.abs(turn + side * 10.5) < 14
      ? `<circle cx="${turn + side * 10.5}" cy="6" r="3" fill="#F0566B" opacity=".35"/>`
      : ''
  const cheeks = options.beard ? '' : cheek(-1) + cheek(1)
  const glasses = options.glasses
    ? `<g fill="none" stroke="${dark}" stroke-width="1.5"><circle cx="${turn - 7}" cy="0" r="5.2"/><circle cx="${turn + 7}" cy="0" r="5.2"/><path d="M${turn - 1.8} 0h3.6"/></g>`
    : ''
  return `${back[hair]}${limb('M0 14V27', shade, 12)}${ears}${shape('M-17.5-5C-17.5-15-10-21 0-21S17.5-15 17.5-5V1C17.5 12 9.5 20 0 20S-17.5 12-17.5 1Z', face)}${beard}
<g fill="${dark}"><circle cx="${turn - 7}" cy="0" r="2"/><circle cx="${turn + 7}" cy="0" r="2"/></g>
<path d="M${turn - 10}-5.5c1.5-1.5 4-1.8 6-.7M${turn + 10}-5.5c-1.5-1.5-4-1.8-6-.7" fill="none" stroke="${hair === 'grey' ? '#B9B2BC' : dark}" stroke-width="1.5" stroke-linecap="round"/>
<path d="M${turn + look * 1.5} 2.5c${look < 0 ? '-1' : '1'} 1.2 ${look < 0 ? '-1' : '1'} 2.3 0 2.8" fill="none" stroke="${shade}" stroke-width="1.6" stroke-linecap="round"/>
${cheeks}
${mouths[mouth]}${glasses}${front[hair]}`
}

/** A phone seen from the front, standing on its lower edge at 0, 0. */
export const phone = (screen: string) =>
  `<rect x="-13" y="-46" width="26" height="46" rx="5" fill="#24202E"/><rect x="-10.5" y="-43" width="21" height="40" rx="3" fill="${screen}"/>`
