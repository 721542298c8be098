/*
 * Runs a callback with a page of a fresh Chromium and, through show, sizes that page and fills it
 * with markup on a transparent ground without margins.
 */
import { chromium, type Page } from '@playwright/test'
import { findChromium } from '../findChromium.mjs'

/** Gives a page of Chromium to draw in, and closes it afterwards. */
export const withPage = async <T>(use: (page: Page) => Promise<T>): Promise<T> => {
  const browser = await chromium.launch({ executablePath: findChromium() })
  try {
    // The await holds the finally block back until the callback settles; without it the browser
    // would close in the middle of the drawing.
    return await use(await browser.newPage())
  } finally {
    await browser.close()
  }
}

export const show = async (
  page: Page,
  width: number,
  height: number,
  content: string,
): Promise<void> => {
  await page.setViewportSize({ width, height })
  await page.setContent(
    `<!doctype html><style>html,body{margin:0;background:transparent;overflow:hidden}svg{display:block}</style>${content}`,
  )
}
