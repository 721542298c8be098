import { translator } from '@/Presentation/Translations/translator'
import { getContestRemainingLabel, prizeTexts } from './contestTexts'

const now = new Date(2027, 2, 5, 12, 0).getTime()
const [MINUTE, HOUR, DAY] = [60_000, 3_600_000, 86_400_000]
const texts = { en: translator.getT('homeScreen', 'en'), bn: translator.getT('homeScreen', 'bn') }

test.each([
  [2 * DAY + 3 * HOUR + 59 * MINUTE, '2d 3h left', 'আর ২ দিন ৩ ঘণ্টা বাকি'],
  [HOUR + 30_000, '1h 0m left', 'আর ১ ঘণ্টা ০ মিনিট বাকি'],
  [30_000, '1m left', 'আর ১ মিনিট বাকি'],
  [0, 'Ended', 'শেষ হয়ে গেছে'],
  [Number.NaN, 'Deadline unavailable', 'শেষ সময় জানা নেই'],
])('%d ms before its end a contest says %s', (remainingMs, english, bengali) => {
  const end = Number.isNaN(remainingMs) ? 'someday' : new Date(now + remainingMs).toISOString()
  expect(getContestRemainingLabel(end, now, texts.en, 'en')).toBe(english)
  expect(getContestRemainingLabel(end, now, texts.bn, 'bn')).toBe(bengali)
})

const rankingNote = 'Awarded based on final leaderboard ranking.'

test.each([
  [{ title: 'Tea' }, ['Tea', rankingNote]],
  [{ title: 'Tea', description: 'A kilo' }, ['Tea', 'A kilo']],
  [{ description: 'A kilo of tea' }, ['A kilo of tea', rankingNote]],
  [{}, ['Prize 2', rankingNote]],
])('the prize %j', (prize, expected) => {
  expect(prizeTexts(prize, 2, texts.en, 'en')).toEqual(expected)
})
