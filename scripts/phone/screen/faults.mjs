// Finds texts on a screen that are hard to read, and parts that nobody can scroll to.
import { isInterfaceText } from '../runner/words.mjs'
import { contrastOf, createBackgroundFinder } from './backgrounds.mjs'
import { edgesOf, isField, isScrollView, isText, textOf } from './screen.mjs'

/**
 * Tolerances in points: for rounding errors, and for the space that fonts leave above and below
 * letters.
 */
const ROUNDING_TOLERANCE = 3
const FONT_TOLERANCE = 9
/** The lowest contrast allowed. It must be below 3.1, that of the app's white texts on pink. */
const MIN_CONTRAST = 2.5

const quoteText = (view) => JSON.stringify(textOf(view).replace(/\s+/g, ' ').slice(0, 40))
/** Whether a view is a text to read. Icons are not, though they are letters of an icon font. */
const hasReadableText = (view) => isText(view) && /[^\ue000-\uf8ff\s]/.test(textOf(view))

/** Whether part of a view is cut off and cannot be scrolled into sight. */
function isCutOff(screen, view) {
  const edges = edgesOf(screen.placeOf(view.tag))
  const canScroll = { aside: false, down: false }
  for (const frame of screen.framesAround(view)) {
    if (frame.type === 'RCTScrollView') canScroll.down = true
    if (frame.type === 'AndroidHorizontalScrollView') canScroll.aside = true
    const isTooWide =
      edges.left < frame.left - ROUNDING_TOLERANCE || edges.right > frame.right + ROUNDING_TOLERANCE
    const isTooHigh =
      edges.top < frame.top - FONT_TOLERANCE || edges.bottom > frame.bottom + FONT_TOLERANCE
    if ((isTooWide && !canScroll.aside) || (isTooHigh && !canScroll.down)) return true
  }
  return false
}

/** What is wrong with the size of a view's text, compared with the space that it has. */
function findTextFaults(screen, view) {
  const { height, width } = screen.placeOf(view.tag)
  const innerSize = screen.roomIn(view)
  const textSize = screen.textRoom(view, innerSize.width + 0.01)
  return [
    innerSize.height < textSize.height - ROUNDING_TOLERANCE && `squeezed to ${height} points`,
    textSize.width > innerSize.width + ROUNDING_TOLERANCE && `wider than its ${width} points`,
    textSize.isShortened && isInterfaceText(textOf(view)) && 'shortened',
  ].filter(Boolean)
}

/** Whether the visible parts of two texts in the same window overlap. */
function doOverlap(screen, viewA, viewB) {
  const [a, b] = [viewA, viewB].map((view) => edgesOf(screen.partInSight(view)))
  const sharedWidth = Math.min(a.right, b.right) - Math.max(a.left, b.left)
  const sharedHeight = Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top)
  return (
    sharedWidth > ROUNDING_TOLERANCE &&
    sharedHeight > FONT_TOLERANCE &&
    screen.windowOf(viewA) === screen.windowOf(viewB)
  )
}

/** All faults of a screen, in one sentence each. */
export function findFaults(screen) {
  const allViews = [...screen.visible()]
  const viewsInSight = allViews.filter((view) => {
    const { width, height } = screen.partInSight(view)
    // Keeps views that are squeezed to a height of 0, to report them.
    return width > 0 && (height > 0 || (height === 0 && screen.placeOf(view.tag).height === 0))
  })
  const textsInSight = viewsInSight.filter(hasReadableText)
  const backgroundOf = createBackgroundFinder(screen, allViews)
  return [
    ...allViews
      .filter((view) => (hasReadableText(view) || isScrollView(view)) && isCutOff(screen, view))
      .map((view) => `Nobody can scroll to all of ${quoteText(view)}.`),
    ...viewsInSight
      .filter((view) => hasReadableText(view) || isField(view))
      .filter((view) => contrastOf(screen, view, backgroundOf(view)) < MIN_CONTRAST)
      .map((view) => `${quoteText(view)} can't be told from its ground.`),
    ...textsInSight.flatMap((view, i) => [
      ...findTextFaults(screen, view).map((fault) => `${quoteText(view)} is ${fault}.`),
      ...textsInSight
        .slice(i + 1)
        .filter((other) => doOverlap(screen, view, other))
        .map((other) => `${quoteText(view)} lies on ${quoteText(other)}.`),
    ]),
  ]
}
