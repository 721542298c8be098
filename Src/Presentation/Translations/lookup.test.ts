import { translator } from './translator'

test.each([
  ['en', '1', '1 person you'],
  ['en', 2, '2 people you'],
  ['bn', '১', 'তাঁকে'],
  ['bn', '২', 'তাঁদের'],
] as const)('%s has its own words for %s', (language, count, words) => {
  expect(translator.texts('homeScreen', language)('postMenu.awaited', { count })).toContain(words)
})
