/*
 * Builds sample notifications for one person, each with its receiver, read flag and creation time.
 * The constants on top supply ids and short post extracts, which several samples share.
 * `seedNotices` first looks up a friendship in the given state, then lists the samples, and at the
 * end derives the common fields from each sample's position in the list. The order of the list
 * therefore decides both age and read flag.
 */
import { relationsOf } from '../state/relations'
import type { ServerState } from '../state/serverState'
import type { Notice, NoticeFields } from './notices'

const nabila = 101
/**
 * Equal to `farzana` below, but used as a page id here, while `farzana` is used as an `actor`.
 */
const rannaghor = 103
/**
 * Names and numbers are paired by position, and 106 and 108 are left out, so a new name must go in
 * at the same place in both lists.
 */
const [tanvir, farzana, rafiq, sumaiya, arif, ayesha] = [102, 103, 104, 105, 107, 109]

const sunset = { post_id: 'po-sunset', content: 'Sadarghat to Keraniganj. Ten taka, one sunset.' }
const pinned = { post_id: 'po-pinned', content: 'Hello, I am Nabila.' }
const pond = { post_id: 'po-day-149', content: 'নানাবাড়ির পুকুরে সাঁতার শিখেছিলাম।' }
const removed = { post_id: 'po-removed', content: 'Earn from home!!' }
const kacchi = { post_id: 'po-kacchi', content: 'Kacchi, the slow way' }

/** Notifications of each type for Nabila, oldest first. Every second one is read. */
export function seedNotices(state: ServerState): (NoticeFields & Pick<Notice, 'to'>)[] {
  // The friendship between these two must already be in `state`. Otherwise this is undefined, and
  // the `FRIEND_REQUEST` sample carries no friendship id.
  const request = relationsOf(state).friendshipOf(rafiq, nabila)?.id
  const samples: NoticeFields[] = [
    { type: 'MONETIZATION_WARNING' },
    { type: 'MONETIZATION_RESTRICTED' },
    { type: 'VERIFICATION_REJECTED' },
    { type: 'VERIFICATION_RESUBMIT' },
    { type: 'VERIFICATION_APPROVED' },
    { type: 'RECHARGE_APPROVED' },
    { type: 'RECHARGE_DECLINED' },
    { type: 'WITHDRAWAL_APPROVED' },
    { type: 'WITHDRAWAL_REJECTED' },
    { type: 'WITHDRAWAL_PAID' },
    { type: 'CONTEST_APPROVED' },
    { type: 'CONTEST_REJECTED' },
    { type: 'AD_CAMPAIGN_ACTIVITY', post: pinned },
    { type: 'AD_CAMPAIGN_COMPLETED', post: pond },
    { type: 'POST_UPLOAD_QUEUED', post: sunset },
    { type: 'POST_PUBLISHED', post: sunset },
    { type: 'POST_REVIEW_REQUIRED', post: removed },
    { type: 'POST_BLOCKED', post: removed },
    { type: 'DONATION_REJECT', actor: 220, post_id: 'po-iftar-over' },
    { type: 'DONATION_ACCEPT', actor: rafiq, post_id: 'po-blood-done' },
    { type: 'DONATION_REJECTED', actor: 220, post_id: 'po-iftar-over' },
    { type: 'DONATION_ACCEPTED', actor: rafiq, post_id: 'po-blood-done' },
    { type: 'DONATION_REQUEST', actor: ayesha, post_id: 'po-blood-nabila' },
    { type: 'BLOOD_REQUEST', actor: tanvir, post_id: 'po-blood-tanvir' },
    { type: 'PAGE_ACCESS_REJECTED', actor: rafiq, page: rannaghor },
    { type: 'PAGE_ACCESS_ACCEPTED', actor: tanvir, page: rannaghor },
    { type: 'PAGE_ACCESS_INVITE', actor: farzana, page: 303, page_role_id: 5 },
    { type: 'PAGE_FOLLOW', actor: ayesha, page: rannaghor, recipient_page_id: rannaghor },
    { type: 'COMMENT', actor: arif, post: kacchi, recipient_page_id: rannaghor },
    { type: 'POST_LIKE', actor: tanvir, post: kacchi, recipient_page_id: rannaghor },
    { type: 'DEVICE_APPROVAL_REQUEST' },
    { type: 'FRIEND_REQUEST_ACCEPTED', actor: ayesha },
    { type: 'FRIEND_REQUEST', actor: rafiq, friendship_id: request },
    { type: 'STORY_REACTION', actor: farzana, story_id: 501 },
    { type: 'MESSAGE', actor: sumaiya },
    { type: 'COMMENT_REPLY', actor: tanvir, post: sunset, comment: { content: 'আমিও আসছি!' } },
    { type: 'COMMENT', actor: farzana, post: sunset, comment: { content: 'Where is this?' } },
    { type: 'POST_LIKE', actor: ayesha, post: sunset },
  ]
  // Ages fall in steps of three hours. With 38 samples, the first is 38 × 3 = 114 hours old and
  // read, the last 3 hours old and unread. A sample is spread last, so a field of its own would
  // win over these defaults.
  return samples.map((sample, index) => ({
    to: nabila,
    is_read: index % 2 === 0,
    created_at: state.ago({ hours: (samples.length - index) * 3 }),
    ...sample,
  }))
}
