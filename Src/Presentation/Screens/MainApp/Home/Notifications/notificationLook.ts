import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import type { NotificationRecord } from '@/Services/Notifications/notification'

type Translate = TranslateFunction<'homeScreen'>

interface Look {
  icon: IconName
  colour: string
  /** Shown as sent by the app, whoever caused it. */
  isFromApp?: boolean
  messageText(t: Translate, notification: NotificationRecord): string
}

const MAX_SNIPPET = 30

/** Shortens a text, but never splits joined emoji or consonants, or a letter from its vowel signs. */
function shorten(text: string): string {
  const characters = text.match(/\P{M}(?:[\u200D\u09CD]+\P{M}|\p{M})*/gu) ?? []
  return characters.length > MAX_SNIPPET ? `${characters.slice(0, MAX_SNIPPET).join('')}...` : text
}

type MessageName = {
  [Key in Parameters<Translate>[0]]: Key extends `notificationScreen.messages.${infer Name}`
    ? Name extends `${string}.${string}`
      ? never
      : Name
    : never
}[Parameters<Translate>[0]]

const fixedText = (name: MessageName) => (t: Translate) =>
  (t as (key: string) => string)(`notificationScreen.messages.${name}`)

const pageText =
  (name: 'pageAccessInvite' | 'pageAccessAccepted' | 'pageAccessRejected', fallback: MessageName) =>
  (t: Translate, { pageName }: NotificationRecord) =>
    t(`notificationScreen.messages.${name}`, { pageName: pageName ?? fixedText(fallback)(t) })

const RED = '#EF4444'
const DEEP_RED = '#DC2626'
const BLUE = '#3B82F6'
const TEAL = '#0F766E'
const GREEN = '#22C55E'
const DEEP_GREEN = '#16A34A'
const AMBER = '#F59E0B'
const ORANGE = '#F97316'

const donationAccepted: Look = {
  icon: 'water',
  colour: DEEP_RED,
  messageText: fixedText('donationAccept'),
}
const donationRejected: Look = {
  icon: 'water',
  colour: DEEP_RED,
  messageText: fixedText('donationReject'),
}
const appLook = (icon: IconName, colour: string, name: MessageName): Look => ({
  icon,
  colour,
  isFromApp: true,
  messageText: fixedText(name),
})

const LOOKS: Record<string, Look> = {
  POST_LIKE: {
    icon: 'heart',
    colour: RED,
    messageText: (t, { postText }) =>
      postText
        ? t('notificationScreen.messages.likedYourPostWithContent', { content: shorten(postText) })
        : t('notificationScreen.messages.likedYourPost'),
  },
  COMMENT: {
    icon: 'chatbubble',
    colour: BLUE,
    messageText: (t, { commentText }) =>
      commentText
        ? t('notificationScreen.messages.commentedWithContent', { content: shorten(commentText) })
        : t('notificationScreen.messages.commentedOnYourPost'),
  },
  COMMENT_REPLY: {
    icon: 'chatbubble',
    colour: BLUE,
    messageText: fixedText('repliedToYourComment'),
  },
  PAGE_FOLLOW: { icon: 'people', colour: TEAL, messageText: fixedText('followedYourPage') },
  MESSAGE: { icon: 'chatbubble', colour: BLUE, messageText: fixedText('sentYouNewMessage') },
  STORY_REACTION: { icon: 'heart', colour: RED, messageText: fixedText('storyReaction') },
  FRIEND_REQUEST: {
    icon: 'person-add',
    colour: '#8B5CF6',
    messageText: fixedText('friendRequest'),
  },
  FRIEND_REQUEST_ACCEPTED: {
    icon: 'checkmark',
    colour: GREEN,
    messageText: fixedText('friendRequestAccepted'),
  },
  PAGE_ACCESS_INVITE: {
    icon: 'key',
    colour: TEAL,
    messageText: pageText('pageAccessInvite', 'aPage'),
  },
  PAGE_ACCESS_ACCEPTED: {
    icon: 'checkmark-done',
    colour: GREEN,
    messageText: pageText('pageAccessAccepted', 'yourPage'),
  },
  PAGE_ACCESS_REJECTED: {
    icon: 'close-circle',
    colour: ORANGE,
    messageText: pageText('pageAccessRejected', 'yourPage'),
  },
  BLOOD_REQUEST: { icon: 'water', colour: DEEP_RED, messageText: fixedText('bloodRequest') },
  DONATION_REQUEST: { icon: 'water', colour: DEEP_RED, messageText: fixedText('donationRequest') },
  // The server spells each answer in two ways.
  DONATION_ACCEPTED: donationAccepted,
  DONATION_ACCEPT: donationAccepted,
  DONATION_REJECTED: donationRejected,
  DONATION_REJECT: donationRejected,
  VERIFICATION_APPROVED: appLook('checkmark-circle', GREEN, 'verificationApproved'),
  VERIFICATION_REJECTED: appLook('alert-circle', AMBER, 'verificationRejected'),
  VERIFICATION_RESUBMIT: appLook('alert-circle', AMBER, 'verificationResubmit'),
  CONTEST_APPROVED: appLook('checkmark-circle', GREEN, 'contestApproved'),
  CONTEST_REJECTED: appLook('alert-circle', AMBER, 'contestRejected'),
  DEVICE_APPROVAL_REQUEST: appLook('shield-checkmark', DEEP_RED, 'deviceApprovalRequest'),
  POST_UPLOAD_QUEUED: appLook('cloud-upload', '#2563EB', 'postUploadQueued'),
  POST_PUBLISHED: appLook('checkmark-circle', DEEP_GREEN, 'postPublished'),
  POST_REVIEW_REQUIRED: appLook('time', TEAL, 'postReviewRequired'),
  POST_BLOCKED: appLook('ban', DEEP_RED, 'postBlocked'),
  MONETIZATION_WARNING: appLook('warning', AMBER, 'monetizationWarning'),
  MONETIZATION_RESTRICTED: appLook('ban', DEEP_RED, 'monetizationRestricted'),
  RECHARGE_APPROVED: appLook('wallet', DEEP_GREEN, 'rechargeApproved'),
  RECHARGE_DECLINED: appLook('wallet', ORANGE, 'rechargeDeclined'),
  WITHDRAWAL_APPROVED: appLook('wallet', DEEP_GREEN, 'withdrawalApproved'),
  WITHDRAWAL_REJECTED: appLook('wallet', ORANGE, 'withdrawalRejected'),
  WITHDRAWAL_PAID: appLook('wallet', DEEP_GREEN, 'withdrawalPaid'),
  AD_CAMPAIGN_ACTIVITY: appLook('stats-chart', AMBER, 'adCampaignActivityFallback'),
  AD_CAMPAIGN_COMPLETED: appLook('stats-chart', AMBER, 'adCampaignCompletedFallback'),
}

const DEFAULT_LOOK: Look = {
  icon: 'notifications',
  colour: '#6B7280',
  messageText: fixedText('performedAction'),
}

interface NotificationLook {
  icon: IconName
  colour: string
  /** Whether the app's icon is shown instead of a person's picture. */
  showsAppIcon: boolean
  displayName: string
  message: string
}

export function getNotificationLook(
  notification: NotificationRecord,
  t: Translate,
): NotificationLook {
  const { icon, colour, isFromApp = false, messageText } = LOOKS[notification.kind] ?? DEFAULT_LOOK
  const { actorName } = notification
  return {
    icon,
    colour,
    showsAppIcon: isFromApp || !actorName,
    displayName: isFromApp
      ? t('notificationScreen.systemActor')
      : (actorName ?? t('notificationScreen.someone')),
    message: messageText(t, notification),
  }
}
