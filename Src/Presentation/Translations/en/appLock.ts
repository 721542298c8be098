/** The keypad that unlocks the app. The texts for setting a PIN are in `settingsScreen`. */
export const appLock = {
  title: 'App Lock',
  subtitle: 'Enter your 6-digit PIN to open this account.',
  hint: 'Enter {{length}} digits',
  entered: '{{entered}} of {{length}} digits entered',
  erase: 'Erase',
  unlock: 'Unlock',
  wrong: 'Wrong PIN. {{count}} attempt remaining.',
  wrong_plural: 'Wrong PIN. {{count}} attempts remaining.',
  lockedOut: 'Too many failed attempts. Try again in {{time}}.',
  unknown: 'Your PIN couldn’t be checked. Check your internet connection and try again.',
  forgotten: 'Forgot your PIN?',
  forgottenHelp:
    'Write to {{email}} from the email address of your account. We’ll check that it’s you and turn off the PIN.',
} as const
