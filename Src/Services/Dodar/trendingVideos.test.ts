import { FetchClient } from '@/Core/Network'
import { isByAuthor } from '@/Services/Posts/lists/listChanges'
import { removeFromLists, restoreInLists } from '@/Services/Posts/lists/postLists'
import { serverPost, video } from '@/Services/Posts/reading/testing/serverPosts'
import { cachedTrendingVideos, loadTrendingVideos, onTrendingVideosChange } from './trendingVideos'

it('hides the videos of a blocked person, and shows them again if the block fails', async () => {
  const postBy = (user_id: string) =>
    serverPost({ post_id: `v-${user_id}`, media: [video(1)], user: { user_id, name: user_id } })
  jest
    .spyOn(FetchClient, 'get')
    .mockResolvedValue({ success: true, responseObject: [postBy('rafi'), postBy('sara')] })
  await loadTrendingVideos()
  const updates: unknown[] = []
  onTrendingVideosChange(() => updates.push(cachedTrendingVideos().map(({ post_id }) => post_id)))
  removeFromLists('rafi', isByAuthor('person:rafi'))
  restoreInLists('rafi', isByAuthor('person:rafi'))
  expect(updates).toEqual([['v-sara'], ['v-rafi', 'v-sara']])
})
