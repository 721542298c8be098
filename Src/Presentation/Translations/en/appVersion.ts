export const appVersion = {
  required: 'Update Required',
  requiredMessage: 'Please update to the latest version to continue using the app.',
  available: 'Update Available',
  availableMessage: 'A new version is available. Update now for the best experience.',
  update: 'Update',
  later: 'Later',
  busy: 'High Traffic Detected',
  busyMessage:
    'Our server is in high traffic. We will be back as soon as possible with a fast server. We will let you know. Thank you for your patience.',
  understood: 'Okay, Understand',
} as const
