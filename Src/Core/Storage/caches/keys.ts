/**
 * Keys of the cache. Those that end in "_" are prefixes: an id or another key follows, as in
 * "profile_cache_me".
 */
export const CACHE_KEYS = {
  feed: 'feed_cache',
  feedRefreshToken: 'feed_refresh_token',
  feelsRefreshToken: 'feels_refresh_token',
  watchedFeelIds: 'watched_feel_ids',
  stories: 'stories_cache',
  feels: 'feels_cache',
  feelsTime: 'feels_cache_time',
  suggestions: 'suggestions_cache',
  profile: 'profile_cache_',
  profilePosts: 'profile_posts_cache_',
  connections: 'connections_cache_',
  reactions: 'reactions_cache_',
  conversations: 'conversations',
  thread: 'thread_cache_',
  threadNews: 'thread_news_cache',
  tickets: 'tickets_cache',
} as const

const REFETCHABLE =
  /^(feed|stories|feels|suggestions|profile|profile_posts|connections|reactions|comments|thread|thread_news|tickets)_cache/

/** Whether the value can be loaded from the server again, so it may be deleted to free space. */
export const isRefetchable = (key: string): boolean => REFETCHABLE.test(key)
