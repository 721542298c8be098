import { median } from '../bench.mjs'

const FIRST_PERSON = 241
const PROFILE_COUNT = 10
const PROFILE = '[data-testid="PublicProfileScreen"]'
const NAME = `${PROFILE} [role="heading"]`

/**
 * Measures how soon a press on an author in the feed shows their name and their profile's first
 * post.
 */
async function measureAuthorOpening(bench) {
  const times = []
  let framesWithoutName = 0
  for (let index = 0; index < bench.repeat; index++) {
    const { context, page } = await bench.phone(await bench.storedSession())
    await page.goto('/')
    const author = page.locator('[data-testid^="post-"]').first().getByRole('link').first()
    await author.waitFor({ timeout: 60_000 })
    await page.waitForTimeout(1500)
    const press = async () => {
      const frames = await bench.framesWithout(page, () => author.click(), NAME)
      framesWithoutName = Math.max(framesWithoutName, frames)
    }
    times.push(await bench.timeFromPress(page, press, `${PROFILE} [role="article"]`))
    await context.close()
  }
  return { authorToFirstPostMs: Math.round(median(times)), framesWithoutName }
}

/**
 * Opens ten profiles, each from the friends list of the previous one, and goes all the way back.
 * Returns how many megabytes of memory this has added.
 */
async function measureProfileTour(bench) {
  const { context, page, devtools } = await bench.phone(await bench.storedSession())
  await page.goto('/')
  const friendLists = page.getByTestId('ConnectionsListScreen')
  const profiles = page.getByTestId('PublicProfileScreen')
  const goBack = (screens) => screens.last().getByRole('button', { name: 'Back' }).first().click()
  const visitProfiles = async () => {
    for (let person = FIRST_PERSON; person < FIRST_PERSON + PROFILE_COUNT; person++) {
      await friendLists
        .last()
        .getByTestId(`person-u-p${person}`)
        .getByRole('button')
        .first()
        .click()
      await profiles.last().getByRole('article').first().waitFor()
      if (person === FIRST_PERSON + PROFILE_COUNT - 1) break
      await profiles
        .last()
        .getByRole('button', { name: /friends$/ })
        .click()
    }
    for (let person = FIRST_PERSON + PROFILE_COUNT - 1; person > FIRST_PERSON; person--) {
      await goBack(profiles)
      await goBack(friendLists)
    }
    await goBack(profiles)
  }
  await page.getByRole('tab', { name: 'Profile' }).click()
  const ownProfile = page.getByTestId('ProfileScreen')
  await ownProfile.getByRole('button', { name: /friends$/ }).click()
  await friendLists.getByRole('tab', { name: 'Suggestion' }).click()
  await friendLists.getByTestId(`person-u-p${FIRST_PERSON}`).waitFor()
  await page.waitForTimeout(1500)
  const before = await bench.heapMegabytes(devtools)
  await visitProfiles()
  await page.waitForTimeout(1500)
  const after = await bench.heapMegabytes(devtools)
  await context.close()
  return Math.round(after - before)
}

export default async function profiles(bench) {
  return {
    profiles: {
      ...(await measureAuthorOpening(bench)),
      tenAndBackHeapGrowthMb: await measureProfileTour(bench),
    },
  }
}
