/**
 * The app's background pictures. They are semi-transparent, so that they suit light and dark
 * screens.
 */
const pink = '#FF4E8C'
const coral = '#FF8A5C'

const repeatAround = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => {
    const angle = (360 / count) * index
    return `<g transform="rotate(${angle})">${draw(index)}</g>`
  }).join('')

/** A round ornament, like those painted on floors with rice paste for festivals. */
const alpona = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})" fill="none" stroke="${pink}" stroke-width="2.4" stroke-linecap="round">
  <circle r="12"/>${repeatAround(8, () => `<path d="M0-15C-9-26-6-36 0-42 6-36 9-26 0-15Z"/><path d="M0-22V-32"/>`)}
  <circle r="48"/>${repeatAround(16, () => `<path d="M-9.4-48.5C-9-62 9-62 9.4-48.5"/><circle cy="-65" r="1.6" fill="${pink}"/>`)}
  ${repeatAround(16, () => `<path d="M0-73C-11-84-9-97 0-105 9-97 11-84 0-73Z"/><path d="M0-82V-93"/>`)}
  <circle r="110"/>${repeatAround(32, () => `<path d="M-10.7-110.5C-10-123 10-123 10.7-110.5"/>`)}${repeatAround(32, () => `<circle cy="-127" r="1.8" fill="${pink}"/>`)}</g>`

const fullScreenSvg = (drawing: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 360 780" preserveAspectRatio="none">${drawing}</svg>`

export const authBackground = fullScreenSvg(
  `<path d="M150 0C160 60 230 70 262 120 292 168 318 190 360 192V0Z" fill="${pink}" opacity=".1"/>
  <path d="M0 690C60 650 110 700 180 684 250 668 300 628 360 648V780H0Z" fill="${pink}" opacity=".09"/>
  <path d="M0 734C70 704 130 742 210 726 270 714 320 690 360 702V780H0Z" fill="${coral}" opacity=".13"/>
  <g opacity=".2">${alpona(352, 26, 1.05)}</g><g opacity=".14">${alpona(6, 764, 0.8)}</g>`,
)

export const onboardingBackground = fullScreenSvg(
  `<defs><linearGradient id="dawn" x1="0" y1="0" x2=".25" y2="1">
    <stop offset="0" stop-color="${pink}" stop-opacity=".26"/>
    <stop offset=".4" stop-color="${pink}" stop-opacity=".07"/>
    <stop offset=".7" stop-color="${coral}" stop-opacity=".06"/>
    <stop offset="1" stop-color="${coral}" stop-opacity=".2"/>
  </linearGradient></defs><rect width="360" height="780" fill="url(#dawn)"/>`,
)
