/** The screen that opens the service's payment pages. */
export const checkout = {
  title: 'Page',
  loading: {
    title: 'Loading secure checkout',
    text: 'Connecting to the payment gateway. Please do not close this screen.',
  },
  ending: {
    title: 'Processing your payment',
    text: 'Please wait while we verify your payment and return you safely to Tarnivel.',
  },
  wait: 'Please wait...',
  noPage: 'This payment page cannot be opened',
} as const
