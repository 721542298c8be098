import { settings } from '@/Core/settings'
import type { DeepLinkRoute } from './DeepLinkRoute'

function addressIn(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

const hostOf = (address: string) => addressIn(address)?.hostname.toLowerCase()

/** Whether a host is the app's web domain or a subdomain, not one that only looks like it. */
function isOurs(host: string, domain: string): boolean {
  const own = hostOf(domain) || domain.toLowerCase()
  return host === own || host.endsWith(`.${own}`)
}

function decoded(segment: string): string | undefined {
  try {
    return decodeURIComponent(segment)
  } catch {
    return undefined
  }
}

const withId: Record<string, (id: string, address: URL) => DeepLinkRoute> = {
  post: (postId, { searchParams }) => ({
    type: 'post',
    postId,
    template: searchParams.get('template') ?? undefined,
  }),
  user: (userId) => ({ type: 'profile', userId }),
  contest: (contestId) => ({ type: 'contest', contestId }),
  page: (pageId) => ({ type: 'page', pageId }),
}

/** Other names for the same paths, in links that people may still have. */
const FORMER: Record<string, string> = {
  post_id: 'post',
  id: 'user',
  pages: 'page',
  'page-profile': 'page',
}

/** The route for a link to the app's web domain; `undefined` for other sites and unknown paths. */
export function parseDeepLinkUrl(
  url: string,
  domain = settings.webDomain,
): DeepLinkRoute | undefined {
  const address = addressIn(url)
  if (!address?.hostname || !isOurs(address.hostname.toLowerCase(), domain)) return undefined
  const segments = address.pathname.split('/').filter(Boolean)
  const [first, second = ''] = segments
  if (first === undefined || (first === 'home' && segments.length === 1)) return { type: 'home' }
  if (first === 'profile') return { type: 'myProfile' }
  const id = decoded(second)
  const routeTo = withId[FORMER[first] ?? first]
  return id && routeTo ? routeTo(id, address) : undefined
}
