import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import type { Lookup } from '@/Presentation/Translations/keys'
import type { NotificationRecord } from '@/Services/Notifications/notification'

type Texts = Lookup<'homeScreen'>

interface Look {
  icon: IconName
  colour: string
  /** Shown as sent by the app, whoever caused it. */
  isFromApp?: boolean
  text(t: Texts, notification: NotificationRecord): string
}

const SNIPPET = 30

/** Shortens a text, but never splits joined emoji or consonants, or a letter from its vowel signs. */
function snippet(text: string): string {
  const letters = text.match(/\P{M}(?:[\u200D\u09CD]+\P{M}|\p{M})*/gu) ?? []
  return letters.length > SNIPPET ? `${letters.slice(0, SNIPPET).join('')}...` : text
}

type PlainText = {
  [Key in Parameters<Texts>[0]]: Key extends `notificationScreen.messages.${infer Name}`
    ? Name extends `${string}.${string}`
      ? never
      : Name
    : never
}[Parameters<Texts>[0]]

const says = (name: PlainText) => (t: Texts) =>
  (t as (key: string) => string)(`notificationScreen.messages.${name}`)

const ofPage =
  (name: 'pageAccessInvite' | 'pageAccessAccepted' | 'pageAccessRejected', other: PlainText) =>
  (t: Texts, { pageName }: NotificationRecord) =>
    t(`notificationScreen.messages.${name}`, { pageName: pageName ?? says(other)(t) })

const RED = '#EF4444'
const DEEP_RED = '#DC2626'
const BLUE = '#3B82F6'
const TEAL = '#0F766E'
const GREEN = '#22C55E'
const DEEP_GREEN = '#16A34A'
const AMBER = '#F59E0B'
const ORANGE = '#F97316'

const accepted: Look = { icon: 'water', colour: DEEP_RED, text: says('donationAccept') }
const declined: Look = { icon: 'water', colour: DEEP_RED, text: says('donationReject') }
const fromApp = (icon: IconName, colour: string, name: PlainText): Look => ({
  icon,
  colour,
  isFromApp: true,
  text: says(name),
})

const LOOKS: Record<string, Look> = {
  POST_LIKE: {
    icon: 'heart',
    colour: RED,
    text: (t, { postText }) =>
      postText
        ? t('notificationScreen.messages.likedYourPostWithContent', { content: snippet(postText) })
        : t('notificationScreen.messages.likedYourPost'),
  },
  COMMENT: {
    icon: 'chatbubble',
    colour: BLUE,
    text: (t, { commentText }) =>
      commentText
        ? t('notificationScreen.messages.commentedWithContent', { content: snippet(commentText) })
        : t('notificationScreen.messages.commentedOnYourPost'),
  },
  COMMENT_REPLY: { icon: 'chatbubble', colour: BLUE, text: says('repliedToYourComment') },
  PAGE_FOLLOW: { icon: 'people', colour: TEAL, text: says('followedYourPage') },
  MESSAGE: { icon: 'chatbubble', colour: BLUE, text: says('sentYouNewMessage') },
  STORY_REACTION: { icon: 'heart', colour: RED, text: says('storyReaction') },
  FRIEND_REQUEST: { icon: 'person-add', colour: '#8B5CF6', text: says('friendRequest') },
  FRIEND_REQUEST_ACCEPTED: {
    icon: 'checkmark',
    colour: GREEN,
    text: says('friendRequestAccepted'),
  },
  PAGE_ACCESS_INVITE: { icon: 'key', colour: TEAL, text: ofPage('pageAccessInvite', 'aPage') },
  PAGE_ACCESS_ACCEPTED: {
    icon: 'checkmark-done',
    colour: GREEN,
    text: ofPage('pageAccessAccepted', 'yourPage'),
  },
  PAGE_ACCESS_REJECTED: {
    icon: 'close-circle',
    colour: ORANGE,
    text: ofPage('pageAccessRejected', 'yourPage'),
  },
  BLOOD_REQUEST: { icon: 'water', colour: DEEP_RED, text: says('bloodRequest') },
  DONATION_REQUEST: { icon: 'water', colour: DEEP_RED, text: says('donationRequest') },
  // The server spells each answer in two ways.
  DONATION_ACCEPTED: accepted,
  DONATION_ACCEPT: accepted,
  DONATION_REJECTED: declined,
  DONATION_REJECT: declined,
  VERIFICATION_APPROVED: fromApp('checkmark-circle', GREEN, 'verificationApproved'),
  VERIFICATION_REJECTED: fromApp('alert-circle', AMBER, 'verificationRejected'),
  VERIFICATION_RESUBMIT: fromApp('alert-circle', AMBER, 'verificationResubmit'),
  CONTEST_APPROVED: fromApp('checkmark-circle', GREEN, 'contestApproved'),
  CONTEST_REJECTED: fromApp('alert-circle', AMBER, 'contestRejected'),
  DEVICE_APPROVAL_REQUEST: fromApp('shield-checkmark', DEEP_RED, 'deviceApprovalRequest'),
  POST_UPLOAD_QUEUED: fromApp('cloud-upload', '#2563EB', 'postUploadQueued'),
  POST_PUBLISHED: fromApp('checkmark-circle', DEEP_GREEN, 'postPublished'),
  POST_REVIEW_REQUIRED: fromApp('time', TEAL, 'postReviewRequired'),
  POST_BLOCKED: fromApp('ban', DEEP_RED, 'postBlocked'),
  MONETIZATION_WARNING: fromApp('warning', AMBER, 'monetizationWarning'),
  MONETIZATION_RESTRICTED: fromApp('ban', DEEP_RED, 'monetizationRestricted'),
  RECHARGE_APPROVED: fromApp('wallet', DEEP_GREEN, 'rechargeApproved'),
  RECHARGE_DECLINED: fromApp('wallet', ORANGE, 'rechargeDeclined'),
  WITHDRAWAL_APPROVED: fromApp('wallet', DEEP_GREEN, 'withdrawalApproved'),
  WITHDRAWAL_REJECTED: fromApp('wallet', ORANGE, 'withdrawalRejected'),
  WITHDRAWAL_PAID: fromApp('wallet', DEEP_GREEN, 'withdrawalPaid'),
  AD_CAMPAIGN_ACTIVITY: fromApp('stats-chart', AMBER, 'adCampaignActivityFallback'),
  AD_CAMPAIGN_COMPLETED: fromApp('stats-chart', AMBER, 'adCampaignCompletedFallback'),
}

const UNKNOWN: Look = { icon: 'notifications', colour: '#6B7280', text: says('performedAction') }

interface NotificationLook {
  icon: IconName
  colour: string
  /** Whether the app's icon is shown instead of a person's picture. */
  hasAppMark: boolean
  who: string
  message: string
}

export function lookOf(notification: NotificationRecord, t: Texts): NotificationLook {
  const { icon, colour, isFromApp = false, text } = LOOKS[notification.kind] ?? UNKNOWN
  const { actorName } = notification
  return {
    icon,
    colour,
    hasAppMark: isFromApp || !actorName,
    who: isFromApp
      ? t('notificationScreen.systemActor')
      : (actorName ?? t('notificationScreen.someone')),
    message: text(t, notification),
  }
}
