import { getApiErrorFallbackMessage, RequestError } from './errors'

type Id = string | number

/**
 * Ids also come from links, push messages and other people's texts, so each one is encoded as
 * exactly one segment: it can never lead the bearer token to another path.
 */
function path(parts: TemplateStringsArray, ...ids: Id[]): string {
  return parts.reduce((address, part, index) => {
    const id = String(ids[index - 1] ?? '')
    if (id === '' || id === '.' || id === '..') {
      throw new RequestError(getApiErrorFallbackMessage())
    }
    return address + encodeURIComponent(id) + part
  })
}

/** Every path of the back end. No address is put together anywhere else. */
export const API_ENDPOINTS = {
  auth: {
    checkExistingUser: '/api/v1/auth/check-existing-user',
    signupV2Check: '/api/v1/auth/signup-v2/check',
    signupV2VerifyOtp: '/api/v1/auth/signup-v2/verify-otp',
    sendOtp: '/api/v1/auth/send-otp',
    sendPhoneOtp: '/api/v1/auth/send-phone-otp',
    verifyOtp: '/api/v1/auth/verify-otp',
    verifySignup: '/api/v1/auth/verify-signup',
    verifyPhoneOtp: '/api/v1/auth/verify-phone-otp',
    login: '/api/v1/auth/login',
    refresh: '/api/v1/auth/refresh',
    google: '/api/v1/auth/google',
    forgotPassword: '/api/v1/auth/forgot-password',
    resetPassword: '/api/v1/auth/reset-password',
    changePassword: '/api/v1/auth/change-password',
    me: '/api/v1/auth/me',
    deviceApprovalStatus: (requestToken: Id) =>
      path`/api/v1/auth/device-approvals/${requestToken}/status`,
    pendingDeviceApprovals: '/api/v1/auth/device-approvals/pending',
    approveDeviceApproval: '/api/v1/auth/device-approvals/approve',
    denyDeviceApproval: '/api/v1/auth/device-approvals/deny',
    devices: '/api/v1/auth/devices',
    revokeDevice: (deviceId: Id) => path`/api/v1/auth/devices/${deviceId}`,
  },
  user: {
    sync: '/api/v1/users/sync',
    completeProfile: '/api/v1/users/complete-profile',
    fcmToken: '/api/v1/users/fcm-token',
    privacySettings: '/api/v1/users/privacy-settings',
    appLock: '/api/v1/users/app-lock',
    appLockVerify: '/api/v1/users/app-lock/verify',
    appLockDisable: '/api/v1/users/app-lock/disable',
  },
  ads: {
    config: '/api/v1/ads/config',
    checkout: '/api/v1/ads/checkout',
    checkoutReturn: '/api/v1/ads/checkout/return',
    campaigns: '/api/v1/ads/campaigns',
    byId: (campaignId: Id) => path`/api/v1/ads/campaigns/${campaignId}`,
    events: '/api/v1/ads/events',
  },
  wallet: {
    overview: '/api/v1/wallet/overview',
    transactions: '/api/v1/wallet/transactions',
    topupCheckout: '/api/v1/wallet/topup/checkout',
    topupReturn: '/api/v1/wallet/topup/return',
    payoutMethods: '/api/v1/wallet/payout-methods',
    payoutMethodById: (methodId: Id) => path`/api/v1/wallet/payout-methods/${methodId}`,
    withdrawals: '/api/v1/wallet/withdrawals',
    monetization: '/api/v1/wallet/monetization',
    recharge: '/api/v1/wallet/recharge',
    earnings: '/api/v1/wallet/earnings',
    earningsPosts: '/api/v1/wallet/earnings/posts',
    earningsConfig: '/api/v1/wallet/earnings/config',
  },
  feed: {
    base: '/api/v1/feed',
    trending: '/api/v1/feed/trending',
    markSeen: '/api/v1/feed/seen',
  },
  posts: {
    base: '/api/v2/posts',
    feels: '/api/v2/posts/feels',
    followingFeels: '/api/v2/posts/feels/following',
    byId: (postId: Id) => path`/api/v1/posts/${postId}`,
    pin: (postId: Id) => path`/api/v1/posts/${postId}`,
    byUser: (userId: Id) => path`/api/v1/posts/user/${userId}`,
    like: (postId: Id) => path`/api/v1/posts/${postId}/like`,
    likes: (postId: Id) => path`/api/v1/posts/${postId}/likes`,
    comments: (postId: Id) => path`/api/v1/posts/${postId}/comments`,
    report: (postId: Id) => path`/api/v1/posts/${postId}/report`,
    share: (postId: Id) => path`/api/v1/posts/${postId}/share`,
    view: (postId: Id) => path`/api/v1/posts/${postId}/view`,
    watchTime: (postId: Id) => path`/api/v1/posts/${postId}/watch-time`,
    watchTimeBatch: '/api/v1/posts/watch-time/batch',
    v1Base: '/api/v1/posts',
    mediaLike: (mediaId: Id) => path`/api/v1/posts/media/${mediaId}/like`,
  },
  stories: {
    base: '/api/v1/stories',
    create: '/api/v1/stories',
    view: (storyId: Id) => path`/api/v1/stories/${storyId}/view`,
    reaction: (storyId: Id) => path`/api/v1/stories/${storyId}/reaction`,
    viewers: (storyId: Id) => path`/api/v1/stories/${storyId}/viewers`,
    reactions: (storyId: Id) => path`/api/v1/stories/${storyId}/reactions`,
    delete: (storyId: Id) => path`/api/v1/stories/${storyId}`,
  },
  users: {
    suggestions: '/api/v1/users/suggestions',
    friendshipsSuggestions: '/api/v1/friendships/suggestions',
    byId: (userId: Id) => path`/api/v1/users/${userId}`,
    byUserId: (userId: Id) => path`/api/v1/users/user-id/${userId}`,
    follow: (userId: Id) => path`/api/v1/users/${userId}/follow`,
    followers: (userId: Id) => path`/api/v1/users/${userId}/followers`,
    following: (userId: Id) => path`/api/v1/users/${userId}/following`,
    profileVideo: (userId: Id) => path`/api/v1/users/${userId}/profile-video`,
    coverPhotos: (userId: Id) => path`/api/v1/users/${userId}/cover-photos`,
    verification: '/api/v1/users/verification',
    verificationCheckout: '/api/v1/users/verification/checkout',
    verificationConfig: '/api/v1/users/verification-config',
    block: '/api/v1/users/block',
    unblock: '/api/v1/users/unblock',
    username: (userId: Id) => path`/api/v1/users/${userId}/username`,
  },
  contests: {
    base: '/api/v1/contests',
    byId: (contestId: Id) => path`/api/v1/contests/${contestId}`,
    leaderboard: (contestId: Id) => path`/api/v1/contests/${contestId}/leaderboard`,
    vote: (contestId: Id) => path`/api/v1/contests/${contestId}/vote`,
  },
  notifications: {
    base: '/api/v1/notifications',
    unreadCount: '/api/v1/notifications/unread-count',
    read: (notificationId: Id) => path`/api/v1/notifications/${notificationId}/read`,
    readAll: '/api/v1/notifications/read-all',
    delete: (notificationId: Id) => path`/api/v1/notifications/${notificationId}`,
  },
  search: {
    base: '/api/v1/search',
    users: '/api/v1/search/users',
    posts: '/api/v1/search/posts',
    pages: '/api/v1/search/pages',
    requests: '/api/v1/search/requests',
    donors: '/api/v1/search/donors',
  },
  friendships: {
    base: '/api/v1/friendships',
    request: '/api/v1/friendships/request',
    accept: '/api/v1/friendships/accept',
    byId: (friendshipId: Id) => path`/api/v1/friendships/${friendshipId}`,
    friends: '/api/v1/friendships/friends',
    requests: '/api/v1/friendships/requests',
    suggestions: '/api/v1/friendships/suggestions',
  },
  chats: {
    base: '/api/v1/chats',
    unreadCount: '/api/v1/chats/unread-count',
    messages: (chatId: Id) => path`/api/v1/chats/${chatId}/messages`,
    acceptRequest: (chatId: Id) => path`/api/v1/chats/${chatId}/request/accept`,
    block: (chatId: Id) => path`/api/v1/chats/${chatId}/block`,
    unblock: (chatId: Id) => path`/api/v1/chats/${chatId}/unblock`,
    markRead: (chatId: Id) => path`/api/v1/chats/${chatId}/read`,
    messageById: (messageId: Id) => path`/api/v1/chats/messages/${messageId}`,
    messageReaction: (messageId: Id) => path`/api/v1/chats/messages/${messageId}/react`,
  },
  music: {
    base: '/api/v1/music',
    list: '/api/v1/music/list',
    tracks: '/api/v1/music/tracks',
    detail: (musicId: Id) => path`/api/v1/music/${musicId}/detail`,
    claim: (musicId: Id) => path`/api/v1/music/${musicId}/claim`,
  },
  app: {
    version: '/api/v1/app/version',
  },
  reports: {
    base: '/api/v1/reports',
  },
  common: {
    upload: '/api/v1/upload',
  },
  comments: {
    base: '/api/v1/comments',
    byId: (commentId: Id) => path`/api/v1/comments/${commentId}`,
    like: (commentId: Id) => path`/api/v1/comments/${commentId}/like`,
    likes: (commentId: Id) => path`/api/v1/comments/${commentId}/likes`,
  },
  categories: '/api/v1/categories',
  foodCategories: '/api/v1/food-categories',
  productCategories: '/api/v1/product-categories',
  pages: {
    base: '/api/v1/pages',
    myPages: '/api/v1/pages/my-pages',
    byId: (pageId: Id) => path`/api/v1/pages/${pageId}`,
    coverPhotos: (pageId: Id) => path`/api/v1/pages/${pageId}/cover-photos`,
    follow: (pageId: Id) => path`/api/v1/pages/${pageId}/follow`,
    followers: (pageId: Id) => path`/api/v1/pages/${pageId}/followers`,
    access: (pageId: Id) => path`/api/v1/pages/${pageId}/access`,
    inviteAccess: (pageId: Id) => path`/api/v1/pages/${pageId}/access/invite`,
    updateAccess: (pageId: Id, userId: Id) => path`/api/v1/pages/${pageId}/access/${userId}`,
    respondAccess: (accessId: Id) => path`/api/v1/pages/access/${accessId}/respond`,
  },
  donations: {
    base: '/api/v1/donations',
    byId: (donationId: Id) => path`/api/v1/donations/${donationId}`,
    accept: (donationId: Id) => path`/api/v1/donations/${donationId}/accept`,
    reject: (donationId: Id) => path`/api/v1/donations/${donationId}/reject`,
    byPost: (postId: Id) => path`/api/v1/donations/post/${postId}`,
    myHistory: '/api/v1/donations/my-history',
  },
  support: {
    tickets: '/api/v1/support/tickets',
    byId: (ticketId: Id) => path`/api/v1/support/tickets/${ticketId}`,
    resolve: (ticketId: Id) => path`/api/v1/support/tickets/${ticketId}/resolve`,
    addNote: (ticketId: Id) => path`/api/v1/support/tickets/${ticketId}/notes`,
  },
  uploads: {
    sessions: '/api/v1/upload/sessions',
    session: (sessionId: Id) => path`/api/v1/upload/sessions/${sessionId}`,
    complete: (sessionId: Id) => path`/api/v1/upload/sessions/${sessionId}/complete`,
  },
  v2: {
    activity: {
      sync: '/api/v2/activity/sync',
      persona: '/api/v2/activity/persona',
    },
    chats: {
      base: '/api/v2/chats',
      unreadCount: '/api/v2/chats/unread-count',
      messages: (chatId: Id) => path`/api/v2/chats/${chatId}/messages`,
      acceptRequest: (chatId: Id) => path`/api/v2/chats/${chatId}/request/accept`,
      block: (chatId: Id) => path`/api/v2/chats/${chatId}/block`,
      unblock: (chatId: Id) => path`/api/v2/chats/${chatId}/unblock`,
      markRead: (chatId: Id) => path`/api/v2/chats/${chatId}/read`,
      messageById: (messageId: Id) => path`/api/v2/chats/messages/${messageId}`,
      messageReaction: (messageId: Id) => path`/api/v2/chats/messages/${messageId}/react`,
    },
  },
} as const
