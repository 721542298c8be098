import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/findChromium.mjs'

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results/browser',
  fullyParallel: true,
  // Each worker runs its own browser and back end.
  workers: Math.max(1, Math.floor(availableParallelism() / 2)),
  // A test may time out on a busy machine.
  retries: 2,
  timeout: 90_000,
  expect: { timeout: 10_000 },
  reporter: [['list'], ['json', { outputFile: 'test-results/browser.json' }]],
  use: {
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 1,
    hasTouch: true,
    locale: 'en-US',
    timezoneId: 'Asia/Dhaka',
    colorScheme: 'light',
    screenshot: 'only-on-failure',
    trace: 'on-first-retry',
    launchOptions: {
      executablePath: findChromium(),
      // Without a UTF-8 locale the browser finds no files in folders with non-ASCII names.
      env: { LANG: 'C.UTF-8', ...process.env } as Record<string, string>,
      args: [
        '--use-fake-device-for-media-stream=device-count=2',
        '--use-fake-ui-for-media-stream',
        '--autoplay-policy=no-user-gesture-required',
        '--disable-background-networking',
        // Without a graphics card, the browser would emulate one, which is slower.
        '--disable-gpu',
        '--disable-software-rasterizer',
      ],
    },
  },
})
