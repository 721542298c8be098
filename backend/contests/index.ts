/*
 * Serves the contest routes: listing, reading, submitting, ranking and voting, plus the staff's
 * editing of contest records. A submitted contest starts as PENDING and stays hidden from people
 * who do not own it until a staff edit approves it; that edit also notifies the creator. Guests
 * may read, while submitting and voting act for the signed-in person. Contests live in the records
 * of the server state, but votes are kept on the posts that take part.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { notify } from '../notifications/notices'
import { findVisiblePost } from '../posts/access'
import { countVotes } from '../posts/contestRanking'
import { serializePost } from '../posts/serialize'
import { pagesOf, readActingPage, readViewingPage } from '../state/pages'
import { peopleOf } from '../state/people'
import { allowedTypes, type Contest, contestsOf, isLive, isOwnContest } from './contests'
import { findVisibleEntries, serializeContest, serializeViewerRank } from './serialize'

const statuses = ['PENDING', 'APPROVED', 'REJECTED'] as const

/**
 * The optional viewerPageId makes the rank in the answer that of the page's entry instead of the
 * person's own.
 */
const serializeForViewer = (call: Call, contest: Contest) =>
  serializeContest(call.state, contest, call.viewer, readViewingPage(call, 'viewerPageId'))

/**
 * Pending and rejected contests answer 404 unless the viewer owns them, personally or through full
 * access to the host page.
 */
function findVisibleContest(call: Call): Contest {
  const contest = contestsOf(call.state).get(call.param('id'))
  if (contest.status !== 'APPROVED' && !isOwnContest(call.state, call.viewer, contest))
    throw new HttpError(404, 'This contest is not available.')
  return contest
}

function listContests(call: Call) {
  const { state, viewer } = call
  // Without a status the list holds approved contests; the other two statuses show the viewer's
  // own ones.
  const status = call.choice('status', statuses) ?? 'APPROVED'
  const page = call.text('pageId') ? pagesOf(state).pages.get(call.text('pageId')) : undefined
  return contestsOf(state)
    .newestFirst()
    .filter(
      (contest) =>
        contest.status === status &&
        (status === 'APPROVED' || isOwnContest(state, viewer, contest)) &&
        (!page || contest.page === page.id),
    )
    .map((contest) => serializeForViewer(call, contest))
}

function readPrizes(call: Call): Contest['prizes'] {
  const prizeRows = call.json('prizes')
  // Input that is not a list counts as empty. Prizes without a description are dropped, but a
  // missing rank still comes from the position sent: if the second of three is blank, the third
  // keeps rank "3".
  const prizes = (Array.isArray(prizeRows) ? prizeRows : []).flatMap((prize, index) => {
    const description = String(prize?.description ?? '').trim()
    return description ? [{ rank: String(prize.rank ?? index + 1), description }] : []
  })
  if (prizes.length === 0) throw new HttpError(400, 'A contest needs a prize.')
  return prizes
}

function submitContest(call: Call) {
  const { state, me } = call
  const page = readActingPage(call, 'pageId', 'full_access')
  // When a page hosts, its verification counts and not that of the person acting for it.
  if (!(page ?? me).is_verified)
    throw new HttpError(403, 'Only verified people and pages can hold a contest.')
  const end = Date.parse(call.required('endDate'))
  // Written as a negation so that an unreadable date, which parses to NaN, is refused too.
  if (!(end > Date.now())) throw new HttpError(400, 'A contest must end in the future.')
  const prizes = readPrizes(call)
  const now = new Date().toISOString()
  // winnerCount falls back to the number of prizes, is rounded down and is at least 1: 2.7 becomes
  // 2, and 0 becomes 1.
  const fields = {
    title: call.required('title').trim(),
    description: call.required('description').trim(),
    phone: call.required('phone').trim(),
    website: call.text('website')?.trim() || undefined,
    type: call.text('type') ?? 'SMALL_PHOTO',
    allowedTypes: call.choice('allowedTypes', allowedTypes) ?? 'ALL',
    winnerCount: Math.max(1, Math.floor(call.number('winnerCount') ?? prizes.length)),
  }
  // Checked before saveFile runs below, so a cover of the wrong kind is not stored.
  if (call.files('coverImage').some(({ mimeType }) => !mimeType.startsWith('image/')))
    throw new HttpError(400, 'The cover must be a photo.')
  const contests = contestsOf(state)
  const contest = contests.add({
    ...fields,
    id: `co-${contests.newId()}`,
    prizes,
    coverImage: call.saveFile('coverImage'),
    startDate: now,
    endDate: new Date(end).toISOString(),
    status: 'PENDING',
    creator: me.id,
    page: page?.id,
    createdAt: now,
    updatedAt: now,
  })
  return serializeContest(state, contest, me)
}

function vote(call: Call) {
  const post = findVisiblePost(call)
  const contest = contestsOf(call.state).find(post.contest)
  if (!contest) throw new HttpError(400, 'This post takes part in no contest.')
  if (!isLive(contest)) throw new HttpError(400, 'This contest is over.')
  // Voting again takes the vote back: delete returns true if there was a vote, and then none is
  // added.
  const voted = !post.voters.delete(call.me.id)
  if (voted) post.voters.add(call.me.id)
  return { voted, voteCount: countVotes(post) }
}

export function register(server: ApiServer) {
  server.get('/contests', { allowsGuests: true }, listContests)
  server.get('/contests/:id', { allowsGuests: true }, (call) =>
    serializeForViewer(call, findVisibleContest(call)),
  )
  server.get('/contests/:id/leaderboard', { allowsGuests: true }, (call) => {
    const { state, viewer } = call
    const contest = findVisibleContest(call)
    // The viewer's rank is worked out apart from the paged items, so it is present even when their
    // entry is on another page.
    return {
      items: call
        .paginate(findVisibleEntries(state, contest, viewer))
        .map((entry) => serializePost(state, entry, viewer)),
      ...serializeViewerRank(state, contest, viewer, readViewingPage(call, 'viewerPageId')),
    }
  })
  server.post('/contests', submitContest)
  server.post('/contests/:id/vote', vote)

  server.staff.makeEditable<Contest>('contest', {
    records: contestsOf,
    onChange: (state, contest, before) => {
      // Edits that leave the status alone send no notice, nor does setting it back to PENDING. The
      // two remaining cases give CONTEST_APPROVED and CONTEST_REJECTED.
      if (contest.status === before.status || contest.status === 'PENDING') return
      notify(state, peopleOf(state).get(contest.creator), {
        type: `CONTEST_${contest.status}`,
        ...(contest.page && { recipient_page_id: contest.page }),
      })
    },
    serialize: (state, contest) => serializeContest(state, contest),
  })
}
