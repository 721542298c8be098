export const navigation = {
  tabs: {
    home: 'Home',
    shortVideos: 'Dodar',
    newShortVideo: 'New Dodar',
    contests: 'Contests',
    profile: 'Profile',
  },
  crashed: 'The app hit an unexpected error and recovered to a safe screen. Try again.',
  tryAgain: 'Try Again',
  leave: 'Press back again to leave',
  pageLost: 'You no longer have access to {{name}}',
  pageLostMessage: 'You’re back on your own profile.',
  sessionEnded: 'You have been logged out',
  sessionEndedMessage: 'Your login on this phone has ended. Please log in again.',
} as const
