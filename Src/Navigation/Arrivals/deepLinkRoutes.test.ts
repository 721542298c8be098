import { parseDeepLinkUrl } from '@/Presentation/DeepLinks/parseDeepLinkUrl'
import { routeForNotification } from '@/Presentation/DeepLinks/routeForNotification'
import { routeOfNotice } from './routeOfPush'

const post = (postId: string, template?: string) => ({ type: 'post', postId, template })

it.each([
  ['https://tarnivel.test/post/42?template=FEELS', post('42', 'FEELS')],
  ['https://WWW.Tarnivel.Test/post_id/po-7/', post('po-7')],
  ['https://tarnivel.test/post/..%2Fauth%2Fme', post('../auth/me')],
  ['tarnivel://tarnivel.test/id/u-nabila/more', { type: 'profile', userId: 'u-nabila' }],
  ['https://tarnivel.test/page-profile/rannaghor', { type: 'page', pageId: 'rannaghor' }],
  ['https://tarnivel.test/contest/9', { type: 'contest', contestId: '9' }],
  ['https://tarnivel.test/profile/someone', { type: 'myProfile' }],
  ['https://tarnivel.test', { type: 'home' }],
  ['https://tarnivel.test/home/', { type: 'home' }],
  ['https://tarnivel.test/home/x', undefined],
  ['https://tarnivel.test/post', undefined],
  ['https://tarnivel.test/post/%E0%A4%A', undefined],
  ['https://tarnivel.test/constructor/1', undefined],
  ['https://tarnivel.test.evil.example/post/42', undefined],
  ['https://eviltarnivel.test/post/42', undefined],
  ['not a link', undefined],
])('%s leads to %j', (link, target) => {
  expect(parseDeepLinkUrl(link, 'https://tarnivel.test')).toEqual(target)
})

it.each([
  ['POST_LIKE', { type: 'post', postId: '9', actsAs: 103 }],
  ['COMMENT', { type: 'post', postId: '9', opensComments: 'all', actsAs: 103 }],
  ['COMMENT_REPLY', { type: 'post', postId: '9', opensComments: 'answers', actsAs: 103 }],
  ['POST_BLOCKED', { type: 'page', pageId: '103', actsAs: 103 }],
  ['VERIFICATION_APPROVED', { type: 'verification', actsAs: 103 }],
  ['RECHARGE_APPROVED', { type: 'wallet', actsAs: 103 }],
  // Only people send identity documents, so this never opens as the page.
  ['VERIFICATION_RESUBMIT', { type: 'verification', actsAs: 'oneself' }],
])('a notice %s for a page leads to %j', (kind, target) => {
  expect(routeForNotification({ kind, postId: '9', notifiedPageId: 103 })).toEqual(target)
})

it.each([
  [
    { type: 'ad_campaign_activity', campaign_id: '3', post_id: '9' },
    { type: 'adCampaign', campaignId: '3', postId: '9' },
  ],
  [
    { type: 'AD_CAMPAIGN_ACTIVITY', campaignId: '3' },
    { type: 'adCampaign', campaignId: '3' },
  ],
  [
    { type: 'AD_CAMPAIGN_ACTIVITY', post_id: '9' },
    { type: 'adCampaign', postId: '9' },
  ],
  [{ type: 'PAGE_ACCESS_INVITE', user_id: 'u1' }, { type: 'notifications' }],
  [
    { type: 'DEVICE_APPROVAL_REQUEST', requestToken: 'r1' },
    { type: 'deviceSecurity', requestToken: 'r1' },
  ],
  [
    { type: 'FRIEND_REQUEST', postId: '9', userId: 'u1' },
    { type: 'profile', userId: 'u1' },
  ],
  [
    { type: 'STORY_REACTION', story_id: '5', user_id: 'u1' },
    { type: 'story', storyId: '5' },
  ],
  [
    { type: 'STORY_REACTION', user_id: 'u1' },
    { type: 'profile', userId: 'u1' },
  ],
  // Push messages do not say whether they are for the person or one of their pages.
  [
    { type: 'POST_LIKE', post_id: '9', user_id: 'u1' },
    { ...post('9'), isSideOfPost: true },
  ],
  [
    { type: 'COMMENT_REPLY', post_id: '9' },
    { ...post('9'), isSideOfPost: true, opensComments: 'answers' },
  ],
  [{ type: 'VERIFICATION_APPROVED', user_id: 'u1' }, { type: 'verification' }],
  [
    { type: 'WITHDRAWAL_PAID', user_id: 'u1' },
    { type: 'wallet', actsAs: 'oneself' },
  ],
  [
    { type: 'RECHARGE_APPROVED', user_id: 'u1' },
    { type: 'wallet', actsAs: 'oneself' },
  ],
  [{ type: 'constructor' }, { type: 'notifications' }],
  [
    { type: 'LOCAL_UPLOAD_TASK', kind: 'feels', postId: '9' },
    { type: 'upload', kind: 'feels' },
  ],
  [{ type: 'POST_LIKE', post_id: '9', taskId: '' }, undefined],
  [{ title: 'Only words' }, undefined],
])('a press on a notice with %j leads to %j', (data, target) => {
  expect(routeOfNotice(data)).toEqual(target)
})
