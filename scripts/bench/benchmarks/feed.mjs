import { stepUntil } from '../bench.mjs'

const POST_COUNT = 300
const ROW = '[data-testid^="post-"]'

/** Notes every row that is rendered. Runs in the page. */
function watchRows(rowSelector) {
  const rows = new Set()
  const recordRow = (node) => {
    const rowElement = node.matches?.(rowSelector) ? node : node.querySelector?.(rowSelector)
    if (rowElement) rows.add(rowElement.dataset.testid)
  }
  for (const element of document.querySelectorAll(rowSelector)) recordRow(element)
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes) addedNodes.forEach(recordRow)
  }).observe(document.body, { childList: true, subtree: true })
  window.rows_ = rows
}

/** Measures how much memory the app uses after scrolling quickly past 300 posts. */
export default async function feed(bench) {
  await bench.control('reset', { posts: POST_COUNT + 50 })
  const { context, page, devtools } = await bench.phone(await bench.storedSession())
  await page.goto('/')
  await page.waitForSelector(ROW, { timeout: 60_000 })
  await page.waitForTimeout(1500)
  const before = await bench.heapMegabytes(devtools)
  await page.evaluate(watchRows, ROW)
  let seenCount = 0
  const fling = async () => {
    // Each swipe scrolls two and a half screens in half a second; the pause is for moving the thumb
    // back.
    await devtools.send('Input.synthesizeScrollGesture', {
      x: 195,
      y: 600,
      yDistance: -2000,
      speed: 4000,
      gestureSourceType: 'mouse',
      repeatCount: 9,
      repeatDelayMs: 250,
    })
    seenCount = await page.evaluate(() => window.rows_.size)
  }
  await stepUntil(() => seenCount >= POST_COUNT, fling, 180_000)
  const after = await bench.heapMegabytes(devtools)
  await context.close()
  return {
    fling: {
      rows: seenCount,
      heapMb: Math.round(after),
      heapGrowthMb: Math.round(after - before),
    },
  }
}
