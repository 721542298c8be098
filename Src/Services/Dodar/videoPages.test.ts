import { FetchClient } from '@/Core/Network'
import { cacheFeels, trackWatchedFeelIds } from '@/Core/Storage/caches/feels'
import { serverPost, video } from '@/Services/Posts/reading/testing/serverPosts'
import { firstVideos } from './videoPages'

const videos = (...names: string[]) =>
  names.map((post_id) => serverPost({ post_id, media: [video(1)] }))

it('asks for videos once, and not while five unwatched ones are kept', async () => {
  const get = jest.spyOn(FetchClient, 'get')
  get.mockResolvedValue({ success: true, responseObject: videos('new') })
  cacheFeels(videos('a', 'b', 'c', 'd', 'e', 'f'))
  trackWatchedFeelIds(['a'])
  expect((await firstVideos()).map(({ post_id }) => post_id)).toEqual(['b', 'c', 'd', 'e', 'f'])
  expect(get).not.toHaveBeenCalled()

  trackWatchedFeelIds(['b'])
  await Promise.all([firstVideos(), firstVideos()])
  expect(get).toHaveBeenCalledTimes(1)
})
