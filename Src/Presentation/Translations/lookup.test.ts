import { translator } from './translator'

test.each([
  ['en', '1', '1 person you'],
  ['en', 2, '2 people you'],
  ['bn', '১', 'তাঁকে'],
  ['bn', '২', 'তাঁদের'],
] as const)('%s has the right singular or plural for a count of %s', (language, count, words) => {
  expect(translator.getT('homeScreen', language)('postMenu.awaited', { count })).toContain(words)
})
