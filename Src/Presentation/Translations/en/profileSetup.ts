export const profileSetup = {
  chooseImage: 'Choose a profile photo',
  otherAccount: 'Use another account',
  signInToGoOn: 'Your profile is saved. Please log in to go on.',
  uploadFailed: {
    title: 'Photo not uploaded',
    image: 'Your profile photo could not be uploaded, so others can’t see it yet.',
    cover: 'Your cover photo could not be uploaded, so others can’t see it yet.',
    both: 'Your profile photo and your cover photo could not be uploaded, so others can’t see them yet.',
    later: 'Not now',
    tryAgain: 'Try again',
  },
} as const
