export const promote = {
  title: 'Promote post',
  toManager: 'Ad Manager',
  notLoaded: "Couldn't load posts for promotion",
  noRight: 'You cannot promote posts of this page',
  noMoney: 'This page cannot pay for a promotion yet',
  noMoneyMessage:
    'Its balance is {{balance}}, and the smallest promotion costs {{least}}. The balance of a page cannot be recharged in the app.\n\nIf you need help, contact {{email}}',
  balance: 'Your balance: {{amount}}',
  balanceOf: 'Balance of {{name}}: {{amount}}',

  picker: {
    title: 'Post summary',
    about:
      'Select a post first. After selection, the full promote options will open for that post.',
    none: 'No posts available to promote right now.',
    whyNone: 'You can only promote posts that everyone can see.',
    select: 'Select this post',
  },

  post: {
    title: 'Post summary',
    preview: 'Feed card preview',
    previewText: 'This uses the same post-card layout shown in the feed.',
    background: 'Background post',
    video: 'Video post',
    flick: 'Flick post',
    photos: 'Photo post',
    image: 'Image post',
    other: 'Feed post',
    reach: 'Current reach',
    engagement: 'Engagement',
    gone: 'This post is not available any more.',
  },

  goalTitle: 'Goal',
  goals: {
    automatic: {
      label: 'Automatic',
      text: 'Let Tarnivel optimize delivery based on the post, audience and button choice.',
      results: 'results',
      estimated: 'Estimated results',
    },
    conversations: {
      label: 'Get more conversations',
      text: 'Prioritize people who are more likely to message or contact you.',
      results: 'conversations',
      estimated: 'Estimated conversations',
    },
    video_views: {
      label: 'Get more views',
      text: 'Spend less per result and focus on lower-cost video views.',
      results: 'video views',
      estimated: 'Estimated video views',
    },
    followers: {
      label: 'Get more followers',
      text: 'Reach people who are more likely to follow your public profile.',
      results: 'followers',
      estimated: 'Estimated followers',
    },
    engagement: {
      label: 'Get more engagement',
      text: 'Optimize for reactions, comments and shares on this post.',
      results: 'engagements',
      estimated: 'Estimated engagements',
    },
  },

  buttonTitle: 'Action button',
  buttonDefault: 'Default: No Button',
  buttons: {
    NONE: 'No Button',
    LEARN_MORE: 'Learn More',
    SEND_MESSAGE: 'Send Message',
    FOLLOW: 'Follow',
    SIGN_UP: 'Sign Up',
    SHOP_NOW: 'Shop Now',
    BOOK_NOW: 'Book Now',
    CONTACT_US: 'Contact Us',
  },
  noButton: 'No button',
  link: 'Destination link',
  linkHint: 'Add destination link',
  followText: 'The feed card button will use Tarnivel follow directly.',

  placementsTitle: 'Placements',
  placements: { feed: 'Tarnivel Feed', feels: 'Dodar', tarntalk: 'Tarntalk' },
  placementFeed: 'Eligible for one sponsored slot in each 50-post window.',
  placementOther: 'Included when this placement is enabled.',
  placementsText:
    'Feed delivery is capped to one sponsored placement within each 50 organic posts.',

  budget: {
    title: 'Budget & schedule',
    days: '{{count}} day selected',
    days_plural: '{{count}} days selected',
    daily: 'Daily budget',
    perDay: 'per day',
    range: 'Daily budget range: {{least}} - {{most}}',
    region:
      'Region pricing uses your detected country. Bangladesh, Pakistan and India currently share the same rate card; other countries fall back to the default profile.',
    start: 'Start date',
    end: 'End date',
    begun: 'This campaign has started already.',
  },

  estimate: {
    title: 'Delivery estimate',
    daily: 'Daily reach',
    guaranteed: 'Guaranteed minimum impressions',
    clicks: 'Estimated link clicks',
    perDay: '{{count}} / day',
    'Lower cost focus': 'Lower cost focus.',
    'Follower conversion focus': 'Follower conversion focus.',
    'Awareness first': 'Awareness first.',
    'Action-focused delivery': 'Action-focused delivery.',
    views: 'This setup prioritizes lower-cost delivery for more views.',
    followers: 'This setup shifts delivery toward follower conversion.',
    other: 'Reach and result estimates update automatically from your selections.',
    note: 'Guaranteed delivery is based on paid impressions, while action counts remain estimates.',
  },

  details: {
    title: 'Edit details',
    creative: 'Advantage creative',
    creativeText: 'Allow Tarnivel to optimize presentation for better delivery.',
  },

  help: {
    title: 'Need help?',
    feedback: 'Give feedback',
    email: 'Email {{address}}',
    subject: 'Promote Post Feedback',
    failedTitle: 'Email unavailable',
    failed: 'Could not open your email app right now.',
  },

  save: 'Save draft',
  savedTitle: 'Draft saved',
  saved: 'You can manage it from Ad Manager.',
  launch: 'Promote now',
  update: 'Update campaign',
  footer: 'Paid from your wallet balance. What isn’t spent goes back to it when the campaign ends.',
  footerOfPage:
    'Paid from the balance of {{name}}. What isn’t spent goes back to it when the campaign ends.',
  noPrice: "Couldn't load the prices",
  leaveTitle: 'Leave this promotion?',
  leave: 'What you have changed since the last draft will be lost.',
  leaveYes: 'Leave',

  problems: {
    link: 'This button needs a valid link before you can continue.',
    notOpen: 'You can only promote posts that everyone can see.',
  },

  review: {
    title: 'Confirm payment and launch',
    text: 'Review your campaign settings. Tarnivel uses wallet balance instantly when available. Final pricing is shown in {{currency}}.',
    currencies: { BDT: 'BDT', USD: 'USD' },
    goal: 'Goal',
    budget: 'Daily budget',
    start: 'Start date',
    end: 'End date',
    duration: 'Duration',
    days: '{{count}} day',
    days_plural: '{{count}} days',
    reach: 'Estimated reach',
    guaranteed: 'Guaranteed minimum',
    impressions: '{{count}} impressions',
    vat: 'VAT',
    total: 'Total price',
    paid: 'Paid already',
    balance: 'Balance',
    toPay: 'Total to pay',
    byPage: 'Paid from the balance of {{name}}.',
    note: 'Action results are estimates. You are guaranteed paid delivery, and unused balance goes back to wallet if the campaign ends with money left.',
    pay: 'Continue to payment',
    change: 'Update campaign',
    keep: 'Keep editing',
  },

  payment: {
    failedTitle: 'Payment required',
    failed: 'Your ad did not start because payment was not completed. Please finish payment first.',
    unclearTitle: 'Payment not confirmed',
    unclear: 'We couldn’t confirm the payment. Try again: you won’t be charged twice.',
    outdatedTitle: 'Please look again',
    outdated:
      'The campaign of this post, or its price, has changed since you opened this form. You now see how it stands. Nothing more was paid.',
    shortTitle: 'Insufficient balance',
    short:
      'Your account does not have enough funds for this promotion. Please recharge your wallet first.\n\nBalance: {{balance}}\nMissing: {{missing}}\n\nIf you need help, contact {{email}}',
    enoughOnItsWay:
      '{{amount}} is on its way to your balance. You can pay for this promotion once it’s approved.',
    shortPage:
      'This page does not have enough funds for this promotion. The balance of a page cannot be recharged in the app.\n\nBalance: {{balance}}\nMissing: {{missing}}\n\nIf you need help, contact {{email}}',
    recharge: 'Recharge',
    rechargeText:
      'Come back here afterwards and continue to the payment. Your settings stay as they are.',
  },

  launched: {
    title: 'Campaign is running',
    text: 'Payment {{ref}} confirmed. Your sponsored delivery is now active.',
    textWithout: 'Your payment is confirmed and delivery is now active.',
    aheadTitle: 'Campaign is scheduled',
    ahead: 'Your payment is confirmed. Delivery starts on {{day}}.',
    changed: 'Your changes are saved.',
    manager: 'Open Ad Manager',
    close: 'Close',
  },
} as const
