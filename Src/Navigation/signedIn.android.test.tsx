import { act, fireEvent, screen, waitFor, within } from '@testing-library/react-native'
import { StatusBar } from 'react-native'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { authStorage } from '@/Platform/stores/stores'
import { scrollerOf } from '../../scripts/jest/lists'
import { expectNoFaults, press, showApp, startApp } from './testing/phone'
import { PhoneNetwork } from './testing/phoneNetwork'

let network: PhoneNetwork

beforeAll(async () => {
  network = await PhoneNetwork.start()
  const session = await network.signIn('u-nabila')
  authStorage.set('user', JSON.stringify({ ...session, isLogin: true, isProfileComplete: true }))
  startApp()
})
afterAll(() => network.end())

it('asks for the feed as soon as there is a screen, and shows every kind of post', async () => {
  // No requests before there is a screen: the app may be running only for a push message.
  expect(network.sent).toEqual([])
  showApp()
  await waitFor(() => expect(network.sent).not.toEqual([]))
  expect(network.sent[0]).toMatchObject({
    address: 'https://api.tarnivel.test/api/v1/feed?limit=15',
    headers: {
      authorization: expect.stringMatching(/^Bearer .+/),
      'x-device-id': 'rn-9774d56d682e549c',
      'x-device-signature': expect.stringMatching(/^[\da-f]{64}$/),
    },
  })
  await screen.findByTestId('post-po-monsoon')
  const feed = screen.getByTestId('feed-list')
  // This post is on the second page: scroll until it has loaded.
  for (let y = 0; !screen.queryByTestId('post-po-share-modern'); y += 1000) {
    await waitFor(() => {
      fireEvent.scroll(feed, { nativeEvent: { contentOffset: { x: 0, y } } })
      expect(scrollerOf(feed).top).toBe(y)
    })
    expectNoFaults()
  }
})

it('opens the menu, a photo and the reactions of a post', async () => {
  showApp()
  const post = within(await screen.findByTestId('post-po-monsoon'))

  await press(post.getByRole('button', { name: 'More options' }))
  await screen.findByTestId('post-menu')
  expectNoFaults()

  fireEvent.press(post.getByRole('button', { name: 'Photo 1' }))
  const close = await screen.findByRole('button', { name: 'Close' })
  expectNoFaults()
  fireEvent.press(close)

  fireEvent(post.getByRole('button', { name: 'Love' }), 'accessibilityAction')
  fireEvent(await screen.findByTestId('reaction-tray'), 'layout')
  await screen.findByRole('button', { name: 'Haha' })
  expectNoFaults()
})

type SimpleScreen =
  | 'SavedPostsScreen'
  | 'SettingsScreen'
  | 'AccountScreen'
  | 'PrivacyScreen'
  | 'SupportScreen'
  | 'SafetyScreen'

const openDashboard = (screen: SimpleScreen) =>
  appNavigationRef.navigate('MainApp', { screen: 'DashboardStack', params: { screen } })

it.each<[string, () => void, string]>([
  [
    'comments',
    () => appNavigationRef.navigate('CommentsScreen', { postId: 'po-monsoon' }),
    'Ruma Begum',
  ],
  [
    'those who reacted',
    () => appNavigationRef.navigate('ReactionListScreen', { postId: 'po-monsoon' }),
    'Add Friend',
  ],
  [
    'the form for sharing',
    () => appNavigationRef.navigate('SharePostScreen', { post: 'po-monsoon' }),
    'Share Post',
  ],
  [
    'the search',
    () =>
      appNavigationRef.navigate('MainApp', {
        screen: 'FeedStack',
        params: { screen: 'FeedSearchScreen' },
      }),
    'Suggested for you',
  ],
  ['saved posts', () => openDashboard('SavedPostsScreen'), 'No saved posts yet'],
  ['the settings', () => openDashboard('SettingsScreen'), 'Feed Reaction Position'],
  ['the account alone', () => openDashboard('AccountScreen'), 'Download My Data'],
  ['the privacy settings', () => openDashboard('PrivacyScreen'), 'Friends Only'],
  ['support tickets', () => openDashboard('SupportScreen'), 'Bug Report'],
  ['the safety standards', () => openDashboard('SafetyScreen'), 'Zero Tolerance Policy'],
])('opens %s', async (_, open, text) => {
  showApp()
  await screen.findByTestId('feed-list')
  act(open)
  await screen.findAllByText(text)
  expectNoFaults()
})

it('uses light status bar icons over a cover, and dark ones over the posts below', async () => {
  showApp()
  await screen.findByTestId('feed-list')
  act(() => appNavigationRef.navigate('PublicProfileScreen', { pageId: 'pg-rannaghor' }))
  await screen.findByTestId('PublicProfileScreen')
  const profile = () => within(screen.getByTestId('PublicProfileScreen'))
  const barStyle = () => profile().UNSAFE_getByType(StatusBar).props.barStyle
  await waitFor(() => expect(barStyle()).toBe('light-content'))
  const scrollTo = (y: number) =>
    fireEvent.scroll(profile().getByTestId('profile-list'), {
      nativeEvent: { contentOffset: { x: 0, y } },
    })
  for (const [y, expected] of [
    [600, 'dark-content'],
    [0, 'light-content'],
  ] as const) {
    scrollTo(y)
    await waitFor(() => expect(barStyle()).toBe(expected))
  }
})

it('writes a post, with a look at the forms of requests', async () => {
  showApp()
  await press(await screen.findByRole('button', { name: "What's on your mind?" }))
  const composer = within(await screen.findByTestId('CreatePostScreen'))
  for (const [kind, field] of [
    ['Blood', 'Patient Name'],
    ['Food', 'Food type / Description'],
    ['Essentials', 'Title'],
  ] as const) {
    await press(composer.getByRole('tab', { name: kind }))
    await composer.findByLabelText(field)
    expectNoFaults()
  }
  await press(composer.getByRole('tab', { name: 'Post' }))
  fireEvent.changeText(await composer.findByLabelText("What's on your mind?"), 'From a phone')
  await press(composer.getByRole('radio', { name: 'Colour 2' }))
  expectNoFaults()
  await press(composer.getByRole('button', { name: 'Post' }))
  const feed = within(await screen.findByTestId('feed-list'))
  await feed.findByText('From a phone')
})

it('opens the list of devices', async () => {
  showApp()
  await screen.findByTestId('feed-list')
  act(() =>
    appNavigationRef.navigate('MainApp', {
      screen: 'DashboardStack',
      params: { screen: 'DeviceSecurityScreen' },
    }),
  )
  await screen.findByTestId('DeviceSecurityScreen')
  await screen.findAllByRole('button', { name: 'Remove device' })
  expectNoFaults()
})

it('shows the stories, and the ways to make one', async () => {
  showApp()
  const row = within(await screen.findByTestId('story-row'))
  await press(await row.findByRole('button', { name: /^Tanvir Hossain, new stories/ }))
  await screen.findByTestId('story-510')
  expectNoFaults()

  act(() => appNavigationRef.navigate('CreateStoryStack'))
  const composer = within(await screen.findByTestId('CreateStoryScreen'))
  await press(composer.getByRole('tab', { name: 'Background' }))
  expectNoFaults()
  act(() =>
    appNavigationRef.navigate('CreateStoryStack', {
      screen: 'UploadFlickForStoryScreen',
      params: { backPhoto: 'file:///back.jpg', frontPhoto: 'file:///front.jpg' },
    }),
  )
  await screen.findByTestId('UploadFlickForStoryScreen')
  expectNoFaults()
})

it('shows the form of a profile that is still to be completed', async () => {
  Store.dispatch(updateUser({ isProfileComplete: false }))
  showApp()
  await screen.findByTestId('ProfileSetupScreen')
  expectNoFaults()
})
