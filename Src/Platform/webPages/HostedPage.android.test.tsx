import { render, screen } from '@testing-library/react-native'
import { openExternalLink } from '../otherApps/links'
import { HostedPage } from './HostedPage'
import { WebPage } from './WebPage'

jest.mock('react-native-webview', () => ({ WebView: 'WebView' }))
jest.mock('../otherApps/links', () => ({ openExternalLink: jest.fn(async () => true) }))

const view = () => screen.UNSAFE_getByType('WebView' as never)

/** Whether the page may open the URL. Asks without `isTopFrame`, like a release build. */
const mayOpenUrl = (url: string): boolean => view().props.onShouldStartLoadWithRequest({ url })

test('a page of the service opens only the URLs that mayOpen allows', async () => {
  const mayOpen = (url: string) => url.startsWith('https://pay.test/')
  await render(<HostedPage url="https://pay.test/start" mayOpen={mayOpen} />)
  expect([mayOpenUrl('https://pay.test/card'), mayOpenUrl('https://other.test/')]).toEqual([
    true,
    false,
  ])
})

test.each([
  ['https://api.test', true],
  ['https://pay.test', true],
  ['https://gateway.test', false],
  ['https://pay.test.gateway.test', false],
  ['http://pay.test', false],
])('a page at %s is given the secret: %s', async (origin, isGiven) => {
  const scriptAtStart = {
    text: 'page.secret = 7',
    origins: ['https://api.test', 'https://pay.test'],
  }
  await render(
    <HostedPage url="https://api.test/" scriptAtStart={scriptAtStart} mayOpen={Boolean} />,
  )
  const { injectedJavaScriptBeforeContentLoaded: script } = view().props
  const page = {}
  new Function('location', 'page', script)({ origin }, page)
  expect('secret' in page).toBe(isGiven)
})

test('links in a page made by the app open in another app', async () => {
  await render(<WebPage html="<p>Map</p>" onMessage={() => {}} />)
  expect(mayOpenUrl('https://maps.test/copyright')).toBe(false)
  expect(openExternalLink).toHaveBeenCalledWith('https://maps.test/copyright')
})
