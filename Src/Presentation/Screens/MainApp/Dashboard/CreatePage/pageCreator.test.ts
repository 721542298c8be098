import { RequestError } from '@/Core/Network'
import type { PageRecord } from '@/Core/types'
import { createPage, fetchMyPages } from '@/Services/Pages/ownPages'
import { pageCreator } from './pageCreator'

jest.mock('@/Services/Pages/ownPages', () => ({ createPage: jest.fn(), fetchMyPages: jest.fn() }))
const fetchPagesMock = jest.mocked(fetchMyPages)
const createPageMock = jest.mocked(createPage)
const page = (id: number, name: string) => ({ id, name }) as PageRecord
const networkError = new RequestError('Network request failed')

it('a retry after a lost response creates no duplicate page, even if looking it up failed too', async () => {
  const create = pageCreator()
  fetchPagesMock.mockResolvedValueOnce([page(1, 'Chai Stop')])
  createPageMock.mockRejectedValueOnce(networkError)
  fetchPagesMock.mockRejectedValueOnce(networkError)
  await expect(create({ name: 'Chai Stop' })).rejects.toBe(networkError)

  fetchPagesMock.mockResolvedValueOnce([page(1, 'Chai Stop'), page(2, 'Chai Stop')])
  expect(await create({ name: 'Chai Stop' })).toMatchObject({ id: 2 })
  expect(createPageMock).toHaveBeenCalledTimes(1)
})
