import { settings } from '@/Core/settings'
import type { DeepLinkRoute } from './DeepLinkRoute'

function parseUrl(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}

const hostOf = (url: string) => parseUrl(url)?.hostname.toLowerCase()

/** Whether a host is the app's web domain or a subdomain, not one that only looks like it. */
function isOwnHost(host: string, domain: string): boolean {
  const ownHost = hostOf(domain) || domain.toLowerCase()
  return host === ownHost || host.endsWith(`.${ownHost}`)
}

function decodeSegment(segment: string): string | undefined {
  try {
    return decodeURIComponent(segment)
  } catch {
    return undefined
  }
}

const routeCreators: Record<string, (id: string, url: URL) => DeepLinkRoute> = {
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
const ALIASES: Record<string, string> = {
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
  const parsedUrl = parseUrl(url)
  if (!parsedUrl?.hostname || !isOwnHost(parsedUrl.hostname.toLowerCase(), domain)) return undefined
  const segments = parsedUrl.pathname.split('/').filter(Boolean)
  const [first, second = ''] = segments
  if (first === undefined || (first === 'home' && segments.length === 1)) return { type: 'home' }
  if (first === 'profile') return { type: 'myProfile' }
  const id = decodeSegment(second)
  const createRoute = routeCreators[ALIASES[first] ?? first]
  return id && createRoute ? createRoute(id, parsedUrl) : undefined
}
