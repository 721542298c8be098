import { RequestError } from '@/Core/Network'
import type { PageRecord } from '@/Core/types'
import { createPage, fetchMyPages } from '@/Services/Pages/ownPages'
import { pageCreator } from './pageCreator'

jest.mock('@/Services/Pages/ownPages', () => ({ createPage: jest.fn(), fetchMyPages: jest.fn() }))
const pages = jest.mocked(fetchMyPages)
const creation = jest.mocked(createPage)
const page = (id: number, name: string) => ({ id, name }) as PageRecord
const lost = new RequestError('Network request failed')

it('a retry after a lost response creates no duplicate page, even if looking it up failed too', async () => {
  const create = pageCreator()
  pages.mockResolvedValueOnce([page(1, 'Chai Stop')])
  creation.mockRejectedValueOnce(lost)
  pages.mockRejectedValueOnce(lost)
  await expect(create({ name: 'Chai Stop' })).rejects.toBe(lost)

  pages.mockResolvedValueOnce([page(1, 'Chai Stop'), page(2, 'Chai Stop')])
  expect(await create({ name: 'Chai Stop' })).toMatchObject({ id: 2 })
  expect(creation).toHaveBeenCalledTimes(1)
})
