import { FetchClient } from '@/Core/Network'
import { endSession } from '@/Core/Session/sessionNumber'
import { endPromotions } from './endPromotions'

test('what is about to be hidden stays as it is when somebody else has signed in', async () => {
  const get = jest.spyOn(FetchClient, 'get')
  get.mockResolvedValue({ success: true, responseObject: [] })
  expect(await endPromotions(() => true, 'private')).toBe(true)

  const looking = endPromotions(() => true, 'private')
  endSession()
  await expect(looking).rejects.toThrow()
})
