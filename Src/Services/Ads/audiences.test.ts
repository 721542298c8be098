import { clearSessionCaches } from '@/Core/Storage/caches/cacheStorage'
import { choiceOf } from './audienceChoice'
import {
  overwriteAudience,
  readSavedAudiences,
  saveAudience,
  uniqueAudienceName,
} from './audiences'
import { sanitizeTargeting } from './targeting'

const inPlace = (locationName: string) => sanitizeTargeting({ locationName })
const saved = () =>
  readSavedAudiences().map(({ name, targeting }) => `${name}: ${targeting.locationName}`)

beforeEach(clearSessionCaches)

// Ids are made from the time, so it must advance between two saves.
jest.useFakeTimers()
const save = (...audience: Parameters<typeof saveAudience>) => {
  jest.advanceTimersByTime(1)
  return saveAudience(...audience)
}

test('the editor changes one audience and leaves its namesake alone', () => {
  const { id } = save(inPlace('Sylhet'), 'Students')
  save(inPlace('Dhaka'), 'Students')
  save(inPlace('Khulna'), 'Students', id)
  expect(saved()).toEqual(['Students: Khulna', 'Students: Dhaka'])
  overwriteAudience(inPlace('Barishal'), 'Students')
  expect(saved()).toEqual(['Students: Barishal'])
  // The audience has kept its id, so an open promotion form can still update it.
  save(inPlace('Rangpur'), 'Students', id)
  expect(saved()).toEqual(['Students: Rangpur'])
})

test('proposed names differ', () => {
  for (const expected of ['Students', 'Students (2)', 'Students (3)']) {
    const name = uniqueAudienceName('Students')
    expect(name).toBe(expected)
    save(inPlace('Dhaka'), name)
  }
})

test('a draft knows its saved audience again, but never takes another one for it', () => {
  const { id, targeting } = save(inPlace('Sylhet'), 'Students')
  expect(choiceOf({ ...targeting, gender: 'women' }).savedAudienceId).toBe(id)
  save(inPlace('Dhaka'), 'Students')
  expect(choiceOf(targeting).savedAudienceId).toBe(id)
  expect(choiceOf({ ...targeting, gender: 'women' }).savedAudienceId).toBeUndefined()
  expect(choiceOf(inPlace('Sylhet')).savedAudienceId).toBeUndefined()
})
