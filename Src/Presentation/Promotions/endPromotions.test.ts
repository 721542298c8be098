import { FetchClient } from '@/Core/Network'
import { endSession } from '@/Core/Session/sessionNumber'
import { endPromotions } from './endPromotions'

test('ending promotions fails if the session ends meanwhile, so that nothing gets hidden', async () => {
  const get = jest.spyOn(FetchClient, 'get')
  get.mockResolvedValue({ success: true, responseObject: [] })
  expect(await endPromotions(() => true, 'private')).toBe(true)

  const result = endPromotions(() => true, 'private')
  endSession()
  await expect(result).rejects.toThrow()
})
