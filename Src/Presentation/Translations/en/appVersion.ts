export const appVersion = {
  required: 'Update Required',
  requiredMessage: 'Please update to the latest version to continue using the app.',
  available: 'Update Available',
  availableMessage: 'A new version is available. Update now for the best experience.',
  update: 'Update',
  later: 'Later',
  busy: 'High Traffic Detected',
  busyMessage: 'Our servers are very busy right now. Please try again later.',
  understood: 'OK, got it',
} as const
