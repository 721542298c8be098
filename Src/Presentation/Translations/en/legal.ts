export const legal = {
  safety: {
    title: 'SAFETY STANDARDS',
    subtitle: 'Child sexual abuse and exploitation (CSAE) prevention standards',
    zeroTolerance: 'Zero Tolerance',
    bannerTitle: 'Child Safety is Our Priority',
    bannerText:
      'Tarnivel is a place for health and community, and it has to be a safe one for every child. These standards say how we prevent, detect and report child sexual abuse and exploitation.',
    scanned: 'Real-time illegal content scanning on all uploads.',
    moderated: 'Dedicated safety team for manual moderation.',
    reported: 'Immediate reporting of illegal material to NCMEC.',
    policy: {
      title: 'Zero Tolerance Policy',
      content:
        'We do not tolerate child sexual abuse material (CSAM), nor any other form of child sexual abuse and exploitation (CSAE). Whoever takes part in it is banned for good. We report it to the authorities, among them the National Center for Missing & Exploited Children (NCMEC) and the local police.',
    },
    moderation: {
      title: 'AI & Human Moderation',
      content:
        'Automatic scans and human moderators work together to find illegal content and take it down. Every upload is scanned the moment it arrives, and our safety team looks at reports and doubtful cases by hand.',
    },
    lastUpdated: 'Last Updated: March 11, 2026',
  },
  terms: {
    welcome: 'Welcome to Tarnivel! By using our services you agree to these Terms & Policies.',
    acceptance: {
      heading: '1. ACCEPTANCE OF TERMS',
      text: 'When you open or use Tarnivel, these terms of service and our privacy policy apply to you. If you do not agree with them, please do not use our services.',
    },
    eligibility: {
      heading: '2. ELIGIBILITY',
      text: 'You must be at least 13 years old. By using Tarnivel you tell us that you are.',
    },
    conduct: {
      heading: '3. USER CONDUCT',
      text: 'Use Tarnivel within the law. You will not:\n- share content that exploits or harms minors\n- harass, bully or threaten others\n- pretend to be another person or organisation\n- use the platform for anything illegal',
    },
    ownership: {
      heading: '4. CONTENT OWNERSHIP',
      text: 'What you post stays yours. By posting it you allow Tarnivel to show and distribute it within the platform.',
    },
    privacy: {
      heading: '5. PRIVACY',
      text: 'Our privacy policy explains how we collect, use and protect your information.',
    },
    termination: {
      heading: '6. TERMINATION',
      text: 'We may suspend or close accounts that break these terms.',
    },
    changes: {
      heading: '7. CHANGES',
      text: 'These terms may change. If you continue using Tarnivel after a change, you accept the new terms.',
    },
    lastUpdated: 'Last Updated: March 2026',
  },
  data: {
    text: 'Our team will put together a copy of your data. Request it with a support ticket; the answer will come there.',
    ask: 'Ask for my data',
    request: 'Please send me a copy of the data of my account.',
  },
} as const
