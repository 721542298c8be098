/** The three welcome pictures: a tea stall, a rickshaw in the rain, an evening by the river. */
import { head, limb, phone, placeAt, shape, skin } from './people'

const ink = '#2F2140'

const circle = (x: number, y: number, r: number, colour: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${colour}"${more ? ` ${more}` : ''}/>`

const box = (x: number, y: number, w: number, h: number, r: number, colour: string) =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="${colour}"/>`

const heart = (colour: string) =>
  shape(
    'M0 9C-6 5-10 1-10-3.5-10-7-7.5-9-4.8-9-2.7-9-1-8 0-6 1-8 2.7-9 4.8-9 7.5-9 10-7 10-3.5 10 1 6 5 0 9Z',
    colour,
  )

/** A speech bubble, its middle at 0, 0. */
const bubble = (colour: string, inside: string, direction: 1 | -1 = 1) =>
  `<g transform="scale(${direction} 1)">${shape('M-22-17H22A9 9 0 0 1 31-8V8A9 9 0 0 1 22 17H-8L-19 27V17H-22A9 9 0 0 1-31 8V-8A9 9 0 0 1-22-17Z', colour)}</g>${inside}`

const dots = (colour: string) => [-11, 0, 11].map((x) => circle(x, 0, 3.5, colour)).join('')

const teaGlass = `${shape('M-5-14H5L3.8 0H-3.8Z', '#fff', 'opacity=".85"')}${shape('M-4.6-10H4.6L3.7 0H-3.7Z', '#C4652A')}`

/** An upper body, with the neck at 0, 0. `hem`: how far down it reaches. */
const torso = (colour: string, hem = 64) =>
  shape(`M-8-3C-18-1-25 5-26 16L-23 ${hem}H23L26 16C25 5 18-1 8-3 4 2-4 2-8-3Z`, colour)

const teaStall = () => {
  const awning = Array.from({ length: 7 }, (_, i) => {
    const x = 8 + i * 26
    return shape(`M${x} 96H${x + 26}V124a13 13 0 0 1-26 0Z`, i % 2 ? '#fff' : '#FF4E8C')
  }).join('')
  const planks = [283, 304, 325]
    .map((y) => `<path d="M22 ${y}H178" stroke="#1C8C80" stroke-width="2.5"/>`)
    .join('')
  const sign = placeAt(
    98,
    66,
    `${limb('M-20 10V20M20 10V20', '#7B4A2E', 4)}${box(-42, -22, 84, 34, 9, '#FFF6EA')}${shape('M-13-10H11V-2A9 9 0 0 1 2 6H-4A9 9 0 0 1-13-2Z', '#FF4E8C')}${shape('M11-7H14A4.5 4.5 0 0 1 14 2H10', 'none', 'stroke="#FF4E8C" stroke-width="2.8"')}${placeAt(-29, -4, heart('#FFB52E'), 0, 0.6)}${placeAt(29, -4, heart('#FFB52E'), 0, 0.6)}`,
  )
  const jar = (x: number, colour: string) =>
    `${box(x, 226, 20, 26, 5, '#E9F6FF')}${box(x + 2.5, 234, 15, 16, 3, colour)}${box(x + 1, 222, 18, 6, 3, '#E5473F')}`
  const packets = [30, 44, 58]
    .map((x, i) =>
      box(x, 130 + (i % 2) * 5, 11, 18, 2.5, ['#FFB52E', '#3FA66B', '#4C7DF0'][i] ?? ''),
    )
    .join('')
  const seller = placeAt(
    102,
    190,
    `${torso('#F4F1FA', 70)}${shape('M-21 3C-12 14-9 34-9 58H-19C-21 38-23 20-25 10Z', '#E5473F')}${placeAt(0, -26, head({ skin: 'deep', hair: 'short', look: 1, beard: '#2B1B2E' }))}
    ${limb('M23 14C32 24 35 32 33 40', '#F4F1FA', 14)}${limb('M33 40 46 30', skin.deep[0], 10)}`,
  )
  const kettle = placeAt(
    138,
    212,
    `${limb('M-12-12C-13-28 13-28 12-12', ink, 4)}${shape('M-16-9C-10-18 10-18 16-9L20 11C10 15-10 15-20 11Z', '#C3CCDD')}${shape('M14-5 31-15 34-10 18 8Z', '#C3CCDD')}${box(-7, -19, 14, 6, 3, '#8D99B3')}${shape('M-13-4C-15 1-16 5-16 9', 'none', 'stroke="#fff" stroke-width="3" stroke-linecap="round" opacity=".7"')}`,
    22,
  )
  const stream =
    '<path d="M172 217C176 220 177 228 177 238" fill="none" stroke="#C4652A" stroke-width="3" stroke-linecap="round"/>'
  const bananas = placeAt(
    152,
    126,
    [-16, 2, 20]
      .map((angle) =>
        placeAt(0, 0, shape('M-2 0C-7 9-6 20 2 27 5 27 6 25 4 23 0 17 0 8 3 0Z', '#FFD34D'), angle),
      )
      .join(''),
  )
  return `${box(14, 110, 9, 240, 3, '#7B4A2E')}${box(179, 110, 9, 240, 3, '#7B4A2E')}${box(22, 118, 160, 140, 0, '#5B3550')}
  ${box(26, 168, 48, 5, 2, '#7B4A2E')}${[30, 43, 56].map((x) => box(x, 152, 9, 16, 2, '#FFE3B0')).join('')}${packets}${seller}
  ${box(14, 252, 172, 98, 6, '#2BB6A3')}${planks}${box(8, 247, 184, 13, 5, '#8A5535')}${jar(26, '#E0A25A')}${jar(50, '#C97B3C')}
  ${stream}${kettle}${placeAt(177, 247, teaGlass, 0, 1.1)}${bananas}${box(4, 84, 190, 16, 6, '#D93672')}${awning}${sign}`
}

const bench = `${box(200, 306, 192, 11, 5, '#8A5535')}${box(210, 314, 9, 36, 3, '#6E4128')}${box(374, 314, 9, 36, 3, '#6E4128')}`

/** Someone on a bench, seen from the front: neck at 0, 0, the ground 112 below. */
const sittingPerson = (top: string, legs: string, shoes: string, dress = false) => {
  const lowerLeg = (x: 1 | -1) =>
    `<g transform="scale(${x} 1)">${limb('M14 74C16 84 15 92 15 102', legs, 13)}${shape('M8 112C8 104 13 101 17 101S27 105 28 112Z', shoes)}</g>`
  const lap = dress
    ? shape('M-22 52C-30 58-32 74-30 89-20 93-8 93 0 89 8 93 20 93 30 89 32 74 30 58 22 52Z', top)
    : `<g fill="${legs}"><ellipse cx="-14" cy="68" rx="14.5" ry="13"/><ellipse cx="14" cy="68" rx="14.5" ry="13"/></g>`
  const fold = dress
    ? '<path d="M0 70V86" stroke="#000" stroke-opacity=".12" stroke-width="2.5" stroke-linecap="round"/>'
    : '<path d="M0 62V78" stroke="#000" stroke-opacity=".14" stroke-width="2.5" stroke-linecap="round"/>'
  return lowerLeg(-1) + lowerLeg(1) + lap + torso(top, 60) + fold
}

const friends = () => {
  const left = placeAt(
    238,
    238,
    `${sittingPerson('#FFB52E', '#39518F', '#fff')}${placeAt(0, -26, head({ skin: 'warm', hair: 'curly', look: 1, mouth: 'laugh' }))}
    ${limb('M-20 14C-28 26-29 36-24 43', '#F2A11F', 13)}${limb('M-24 43-6 41', skin.warm[0], 9)}${placeAt(-1, 42, teaGlass)}`,
  )
  const right = placeAt(
    356,
    238,
    `${sittingPerson('#7A5BD0', '#F4F1FA', '#E5473F', true)}${placeAt(0, -26, head({ skin: 'light', hair: 'scarf', wear: '#FFF0C9', look: -1, mouth: 'laugh' }))}
    ${limb('M21 20C28 30 29 38 24 45', '#6A4BC2', 13)}${limb('M24 45 8 42', skin.light[0], 9)}${placeAt(3, 43, teaGlass)}`,
  )
  const middle = placeAt(
    297,
    238,
    `${sittingPerson('#FF4E8C', '#fff', '#2BB6A3', true)}${placeAt(0, -26, head({ skin: 'warm', hair: 'long' }))}${shape('M-22 4C-10 18 10 18 22 4L25 12C10 28-10 28-25 12Z', '#FFE08A')}
    ${limb('M-22 18C-28 30-26 40-17 45M22 18C28 30 26 40 17 45', '#E93C7B', 13)}${limb('M-17 45-11 40M17 45 11 40', skin.warm[0], 9)}${placeAt(0, 55, phone('#4A4458'))}${circle(-6, 17, 3, '#8D86A0')}`,
  )
  return bench + left + right + middle
}

const groundShadow = (colour: string) =>
  `<ellipse cx="200" cy="351" rx="196" ry="16" fill="${colour}"/>`

const bird = (x: number, y: number, direction = 1) =>
  `<g transform="translate(${x} ${y}) scale(${direction} 1)">${shape('M-13-1C-8-3-6-10 1-11 3-15 9-15 10-11L14-9 10-8C10-2 5 1 0 1-4 1-8 2-13 3Z', ink)}</g>`

const wires = `<path d="M150 50C230 78 310 74 392 46M150 62C230 92 310 88 392 62" fill="none" stroke="#D98AA3" stroke-width="2"/>`

const tea = () => `
  ${shape('M30 250C-6 170 50 70 150 52 230 36 330 30 372 110 410 190 400 300 360 350H40C34 320 42 280 30 250Z', '#FFD9E4')}
  ${circle(322, 116, 24, '#FFC65C')}
  ${wires}${bird(246, 72)}${bird(272, 73, -1)}
  ${shape('M206 350V214h26v-30h30v46h22v-64h34v52h24v132Z', '#FFC1D3')}
  ${groundShadow('#F6B3C7')}
  ${teaStall()}${friends()}
  ${placeAt(240, 146, bubble('#fff', dots('#FF4E8C')))}${placeAt(340, 154, bubble('#FF4E8C', placeAt(0, 1, heart('#fff'), 0, 1.2), -1))}`

const flower = (petal: string, middle: string) =>
  [0, 72, 144, 216, 288].map((angle) => placeAt(0, 0, circle(0, -6, 4.6, petal), angle)).join('') +
  circle(0, 0, 3.6, middle)

const cloud = (colour: string) =>
  shape('M-34 14A14 14 0 0 1-30-13 20 20 0 0 1 8-17 16 16 0 0 1 33-4 10 10 0 0 1 32 14Z', colour)

const rickshaw = () => {
  const wheel = (x: number, r: number) => {
    const spokes = Array.from({ length: 8 }, (_, i) => {
      const angle = (Math.PI * i) / 8
      const dx = ((r - 5) * Math.cos(angle)).toFixed(1)
      const dy = ((r - 5) * Math.sin(angle)).toFixed(1)
      return `M${-dx} ${-dy}L${dx} ${dy}`
    }).join('')
    return placeAt(
      x,
      350 - r - 3,
      `<circle r="${r}" fill="none" stroke="${ink}" stroke-width="6"/><circle r="${r - 5}" fill="none" stroke="#C9CFDD" stroke-width="2"/><path d="${spokes}" stroke="#A9B1C6" stroke-width="1.5"/>${circle(0, 0, 6, '#FFB52E')}`,
    )
  }
  const frame = limb(
    'M112 302H216L206 240M216 302 288 226M206 244 286 222M282 206 312 303',
    '#2BB6A3',
    6,
  )
  const handlebar =
    limb('M282 206C284 198 296 196 302 204', ink, 5) +
    circle(292, 214, 8, '#FFE08A') +
    circle(292, 214, 4.5, '#fff')
  const hoodBack = shape(
    'M58 236C36 150 84 100 146 104 176 106 192 116 196 130 174 146 178 190 178 236Z',
    '#A82A63',
  )
  const hood = shape(
    'M58 238C34 152 76 96 146 100 176 102 192 114 198 132 150 116 92 132 84 238Z',
    '#FF4E8C',
  )
  const ribs = `<path d="M70 238C58 160 92 108 168 105" fill="none" stroke="#D93672" stroke-width="3"/>`
  const fringe = Array.from({ length: 6 }, (_, i) => {
    const t = i / 5
    return circle(
      196 - 74 * t,
      134 - 5 * Math.sin(3 * t) + 8 * t * t,
      4,
      i % 2 ? '#FFE08A' : '#2BB6A3',
    )
  }).join('')
  const body = `${shape('M56 232H176C184 232 186 238 184 246L178 276C176 284 170 288 162 288H84C70 288 62 280 60 266Z', '#2BB6A3')}${shape('M58 244H184L182 254H59Z', '#FFE08A')}${placeAt(92, 270, flower('#fff', '#FFB52E'), 0, 0.9)}${placeAt(122, 270, flower('#FF4E8C', '#FFE08A'), 0, 1.1)}${placeAt(152, 270, flower('#fff', '#FFB52E'), 0, 0.9)}${limb('M168 290H198', '#8A5535', 7)}`
  const mudguard = `<path d="M64 296A52 52 0 0 1 160 280" fill="none" stroke="#FFB52E" stroke-width="6" stroke-linecap="round"/><path d="M278 270A50 50 0 0 1 352 284" fill="none" stroke="#FFB52E" stroke-width="6" stroke-linecap="round"/>`
  return {
    wheels: wheel(112, 45) + wheel(312, 45),
    frame,
    handlebar,
    hoodBack,
    hood: hood + ribs + fringe,
    body: mudguard + body,
  }
}

const rain = () => {
  const drops = [
    [30, 120],
    [210, 70],
    [232, 118],
    [286, 96],
    [318, 140],
    [372, 120],
    [352, 190],
    [384, 226],
    [330, 232],
    [18, 210],
    [36, 290],
    [250, 176],
    [366, 292],
    [206, 150],
  ]
  const rainPath = drops.map(([x = 0, y = 0]) => `M${x} ${y}l-6 18`).join('')
  const parts = rickshaw()
  const filming = placeAt(
    158,
    202,
    `${torso('#FFB52E', 50)}${placeAt(0, -26, head({ skin: 'light', hair: 'braid', look: 1, mouth: 'laugh', wear: '#FFE08A' }))}`,
  )
  const friend = placeAt(
    116,
    202,
    `${torso('#7A5BD0', 50)}${placeAt(0, -26, head({ skin: 'warm', hair: 'short', look: 1 }))}`,
  )
  const selfie = `${limb('M174 220C186 216 190 206 190 194', '#F2A11F', 12)}${limb('M190 194 192 184', skin.light[0], 9)}${placeAt(194, 188, `${box(-8, -36, 16, 34, 4, ink)}${box(-6, -33, 10, 28, 2, '#BFE6FF')}`, 8)}`
  const saddle = shape(
    'M192 238C192 232 200 232 210 234L222 238C222 244 214 246 206 246S192 244 192 238Z',
    ink,
  )
  const puller = `${limb('M212 236 246 252 236 300', '#39518F', 15)}${limb('M236 300 248 302', skin.deep[0], 8)}
    ${limb('M210 230 226 178', '#FFF6EA', 34)}${limb('M208 236 236 262 214 318', '#4C6BC0', 17)}${limb('M214 318 228 322', skin.deep[0], 9)}
    ${placeAt(238, 138, head({ skin: 'deep', hair: 'cap', wear: '#E5473F', look: 1 }), 6)}${limb('M228 182 254 208', '#FFF6EA', 13)}${limb('M254 208 288 204', skin.deep[0], 9)}`
  return `
  ${shape('M22 262C-8 190 40 84 140 52 230 24 352 44 384 132 410 204 386 300 372 350H34C28 320 34 290 22 262Z', '#D5E8FF')}
  ${shape('M214 350V190h30v-26h36v58h20v-84h40v70h28v142Z', '#BCD8FA')}
  ${placeAt(312, 74, cloud('#A9C9F2'), 0, 1.1)}${placeAt(66, 92, cloud('#BCD8FA'))}
  <ellipse cx="200" cy="351" rx="196" ry="16" fill="#A9C9F2"/><ellipse cx="246" cy="354" rx="54" ry="5" fill="#D5E8FF"/><ellipse cx="60" cy="356" rx="30" ry="4" fill="#D5E8FF"/>
  <path d="${rainPath}" stroke="#5FA8EE" stroke-width="3" stroke-linecap="round"/>
  ${parts.hoodBack}${friend}${filming}${parts.wheels}${parts.frame}${parts.body}${parts.hood}${selfie}${saddle}${puller}${parts.handlebar}
  ${placeAt(230, 80, bubble('#FF4E8C', placeAt(0, 1, heart('#fff'), 0, 1.2)))}`
}

/** A friend on a video call: a face in a ring. */
const caller = (
  x: number,
  y: number,
  id: string,
  background: string,
  clothes: string,
  face: string,
) =>
  placeAt(
    x,
    y,
    `<clipPath id="${id}"><circle r="30"/></clipPath>${circle(0, 0, 35, '#fff')}<g clip-path="url(#${id})">${circle(0, 0, 30, background)}${placeAt(0, 3, `${placeAt(0, 26, torso(clothes))}${face}`, 0, 0.92)}</g><circle r="32" fill="none" stroke="#FF4E8C" stroke-width="3.5"/>`,
  )

const boat = () => `
  ${shape('M-62-6C-44 8 40 8 66-12 62 10 44 20 20 20H-24C-44 20-58 10-62-6Z', '#5B3550')}
  ${shape('M-30 3C-30-26 26-26 26 3Z', '#E0A25A')}<path d="M-16 3C-16-20-8-19-3-19M12 3C12-20 4-19-1-19" fill="none" stroke="#B97B3C" stroke-width="2.5"/>
  ${limb('M44-4V-22', '#FFF6EA', 11)}${limb('M44-18 54-10', skin.deep[0], 4)}${circle(44, -34, 6.5, skin.deep[0])}${shape('M36-35C38-43 50-43 52-35Z', '#E5473F')}${limb('M58-30 48 22', '#8A5535', 3)}`

const reeds = (x: number, height: number) =>
  [-9, 0, 9]
    .map((lean) =>
      placeAt(
        x + lean,
        352,
        `${limb(`M0 0Q${lean / 3}-${height / 2} ${lean}-${height}`, '#5FA35A', 2.5)}${placeAt(lean, -height, shape('M0 8C-7 0-5-18 1-28 7-18 7 0 0 8Z', '#fff'), lean * 2)}`,
      ),
    )
    .join('')

const river = () => {
  const mother = placeAt(
    304,
    226,
    `${shape('M-8-3C-18-1-25 5-26 16L-20 48C-26 78-28 100-27 122H27C28 100 26 78 20 48L26 16C25 5 18-1 8-3Z', '#FF4E8C')}
    ${shape('M-24 8C-8 18 12 34 21 52L25 78C8 60-16 34-26 20Z', '#FFE08A')}<path d="M-8 62C-9 84-9 104-8 121M4 66C4 86 4 104 5 121" fill="none" stroke="#D93672" stroke-width="2.5"/>
    ${placeAt(0, -26, head({ skin: 'warm', hair: 'bun', look: -1, mouth: 'laugh', wear: '#FFB52E' }))}
    ${limb('M22 17C30 30 24 40 10 42', '#E93C7B', 12)}${limb('M-21 16C-32 22-38 16-42 6', '#E93C7B', 12)}${limb('M-42 6-46-6', skin.warm[0], 9)}${placeAt(-50, 2, `${box(-9, -40, 18, 36, 4, ink)}${circle(-4, -35, 2.5, '#8D86A0')}`, -10)}`,
  )
  const grandfather = placeAt(
    357,
    232,
    `${limb('M-9 96V112M9 96V112', '#E9E4F2', 14)}${shape('M-8-3C-18-1-25 5-26 16L-25 100H25L26 16C25 5 18-1 8-3Z', '#2F9C90')}<path d="M0 2V34" stroke="#24796F" stroke-width="2.5"/>
    ${placeAt(0, -26, head({ skin: 'deep', hair: 'cap', wear: '#fff', look: -1, beard: '#D9D4DA' }))}${limb('M-21 16C-27 30-25 44-20 54', '#27867B', 12)}${limb('M-20 54-19 62', skin.deep[0], 9)}`,
  )
  const child = placeAt(
    238,
    270,
    `${limb('M-8 60V84M8 60V84', skin.warm[0], 11)}${shape('M-8-3C-18-1-25 5-26 16L-30 66C-10 72 10 72 30 66L26 16C25 5 18-1 8-3Z', '#7A5BD0')}${placeAt(0, -26, head({ skin: 'warm', hair: 'braid', look: -1, mouth: 'laugh' }))}
    ${limb('M-21 14C-34 8-38-8-40-18', '#6A4BC2', 12)}${limb('M-40-18-41-30', skin.warm[0], 9)}${limb('M21 15C30 26 30 36 26 44', '#6A4BC2', 12)}`,
    0,
    0.92,
  )
  const land =
    'M20 246C0 160 60 70 156 48 250 28 352 56 382 140 400 206 392 300 384 350H18C20 312 26 284 20 246Z'
  return `
  ${shape(land, '#FFE3C4')}
  <clipPath id="land">${shape(land, '#000')}</clipPath><g clip-path="url(#land)">
  ${circle(160, 226, 54, '#FF9F7A')}
  ${shape('M0 226C40 214 70 222 96 218 130 214 160 222 200 217 250 212 330 222 400 214V250H0Z', '#6FB58A')}
  ${shape('M0 238H400V352H0Z', '#66BFDD')}
  <path d="M118 252H202M130 264H190M142 276H180" stroke="#FFC9A8" stroke-width="5" stroke-linecap="round"/>
  <path d="M44 262H78M236 258H268M60 322H110M150 312H196M40 292H58" stroke="#A5DDF0" stroke-width="4" stroke-linecap="round"/></g>
  ${placeAt(108, 284, boat())}
  ${shape('M4 352C60 340 130 352 186 336 240 320 318 322 372 333 390 337 396 345 396 352A196 16 0 0 1 4 352Z', '#8CCB7E')}
  <path d="M248 214C236 170 212 140 200 112M248 214C216 190 130 170 92 132M248 214C266 170 290 150 302 132" fill="none" stroke="#FF4E8C" stroke-width="3" stroke-linecap="round" stroke-dasharray="1 9"/>
  ${caller(84, 108, 'far1', '#CFE8FF', '#4C6BC0', head({ skin: 'light', hair: 'short', look: 1 }))}
  ${caller(194, 76, 'far2', '#FFD9E4', '#2BB6A3', head({ skin: 'light', hair: 'grey', glasses: true, mouth: 'laugh' }))}
  ${caller(306, 104, 'far3', '#FFF0C9', '#E5473F', head({ skin: 'deep', hair: 'curly', look: -1 }))}
  ${reeds(52, 60)}${reeds(78, 44)}${grandfather}${mother}${child}${reeds(184, 34)}`
}

const framedSvg = (drawing: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 16 400 364">${drawing}</svg>`

/** Placeholder until a profile photo is chosen: a young man on a plain background. */
export const portrait = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">${box(0, 0, 100, 100, 0, '#FFD9E4')}${circle(50, 50, 38, '#FFC6D7')}${placeAt(50, 49, `${placeAt(0, 26, torso('#2BB6A3'))}${shape('M-10 24C-5 33 5 33 10 24L7 22H-7Z', '#1F9788')}${head({ skin: 'warm', hair: 'short' })}`, 0, 1.3)}</svg>`

export const onboarding: Record<string, string> = {
  AuthOnboarding1: framedSvg(tea()),
  AuthOnboarding2: framedSvg(rain()),
  AuthOnboarding3: framedSvg(river()),
}
