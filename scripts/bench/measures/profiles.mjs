import { median } from '../bench.mjs'

const FIRST = 241
const PROFILES = 10

/** From the press on an author in the feed to the first post of their profile. */
async function openAuthor(bench) {
  const times = []
  for (let index = 0; index < bench.repeat; index++) {
    const { context, page } = await bench.phone(await bench.storedSession())
    await page.goto('/')
    const author = page.locator('[data-testid^="post-"]').first().getByRole('link').first()
    await author.waitFor({ timeout: 60_000 })
    await page.waitForTimeout(1500)
    const press = () => author.click()
    const post = '[data-testid="PublicProfileScreen"] [role="article"]'
    times.push(await bench.timeFromPress(page, press, post))
    await context.close()
  }
  return Math.round(median(times))
}

/** Opens profiles one from another, through their lists of friends, and goes all the way back. */
async function wander(bench) {
  const { context, page, devtools } = await bench.phone(await bench.storedSession())
  await page.goto('/')
  const lists = page.getByTestId('ConnectionsListScreen')
  const profiles = page.getByTestId('PublicProfileScreen')
  const back = (screens) => screens.last().getByRole('button', { name: 'Back' }).first().click()
  const tour = async () => {
    for (let person = FIRST; person < FIRST + PROFILES; person++) {
      await lists.last().getByTestId(`person-u-p${person}`).getByRole('button').first().click()
      await profiles.last().getByRole('article').first().waitFor()
      if (person === FIRST + PROFILES - 1) break
      await profiles
        .last()
        .getByRole('button', { name: /friends$/ })
        .click()
    }
    for (let person = FIRST + PROFILES - 1; person > FIRST; person--) {
      await back(profiles)
      await back(lists)
    }
    await back(profiles)
  }
  await page.getByRole('tab', { name: 'Profile' }).click()
  const own = page.getByTestId('ProfileScreen')
  await own.getByRole('button', { name: /friends$/ }).click()
  await lists.getByRole('tab', { name: 'Suggestion' }).click()
  await lists.getByTestId(`person-u-p${FIRST}`).waitFor()
  await page.waitForTimeout(1500)
  const before = await bench.heapMegabytes(devtools)
  await tour()
  await page.waitForTimeout(1500)
  const after = await bench.heapMegabytes(devtools)
  await context.close()
  return Math.round(after - before)
}

export default async function profiles(bench) {
  const authorToFirstPostMs = await openAuthor(bench)
  return { profiles: { authorToFirstPostMs, tenAndBackHeapGrowthMb: await wander(bench) } }
}
