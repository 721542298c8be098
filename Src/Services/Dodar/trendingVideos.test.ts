import { FetchClient } from '@/Core/Network'
import { isBy } from '@/Services/Posts/lists/listChanges'
import { takeBackIntoLists, takeOutOfLists } from '@/Services/Posts/lists/postLists'
import { serverPost, video } from '@/Services/Posts/reading/testing/serverPosts'
import { knownTrendingVideos, loadTrendingVideos, onTrendingVideos } from './trendingVideos'

it('hides the videos of a blocked person, and shows them again if the block fails', async () => {
  const by = (user_id: string) =>
    serverPost({ post_id: `v-${user_id}`, media: [video(1)], user: { user_id, name: user_id } })
  jest
    .spyOn(FetchClient, 'get')
    .mockResolvedValue({ success: true, responseObject: [by('rafi'), by('sara')] })
  await loadTrendingVideos()
  const shown: unknown[] = []
  onTrendingVideos(() => shown.push(knownTrendingVideos().map(({ post_id }) => post_id)))
  takeOutOfLists('rafi', isBy('person:rafi'))
  takeBackIntoLists('rafi', isBy('person:rafi'))
  expect(shown).toEqual([['v-sara'], ['v-rafi', 'v-sara']])
})
