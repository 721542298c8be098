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

/** The web domain itself and what belongs to it, never a host that only looks like it. */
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

/** Other names in links that are out in the world. */
const FORMER: Record<string, string> = {
  post_id: 'post',
  id: 'user',
  pages: 'page',
  'page-profile': 'page',
}

/** Where a link on the web domain leads; nothing for all others. */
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
