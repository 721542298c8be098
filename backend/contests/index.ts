import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { visiblePost } from '../posts/access'
import { countVotes } from '../posts/contestRanking'
import { serializePost } from '../posts/serialize'
import { pagesOf, readActingPage, readViewingPage } from '../world/pages'
import { peopleOf } from '../world/people'
import { allowedTypes, type Contest, contestsOf, isLive, isOwnContest } from './contests'
import { entriesOf, serializeContest, viewerRank } from './serialize'

const statuses = ['PENDING', 'APPROVED', 'REJECTED'] as const

const serialize = (call: Call, contest: Contest) =>
  serializeContest(call.world, contest, call.viewer, readViewingPage(call, 'viewerPageId'))

function visibleContest(call: Call): Contest {
  const contest = contestsOf(call.world).get(call.param('id'))
  if (contest.status !== 'APPROVED' && !isOwnContest(call.world, call.viewer, contest))
    throw new Refusal(404, 'This contest is not available.')
  return contest
}

function list(call: Call) {
  const { world, viewer } = call
  const status = call.choice('status', statuses) ?? 'APPROVED'
  const page = call.text('pageId') ? pagesOf(world).pages.get(call.text('pageId')) : undefined
  return contestsOf(world)
    .newestFirst()
    .filter(
      (contest) =>
        contest.status === status &&
        (status === 'APPROVED' || isOwnContest(world, viewer, contest)) &&
        (!page || contest.page === page.id),
    )
    .map((contest) => serialize(call, contest))
}

function readPrizes(call: Call): Contest['prizes'] {
  const prizeRows = call.json('prizes')
  const prizes = (Array.isArray(prizeRows) ? prizeRows : []).flatMap((prize, index) => {
    const description = String(prize?.description ?? '').trim()
    return description ? [{ rank: String(prize.rank ?? index + 1), description }] : []
  })
  if (prizes.length === 0) throw new Refusal(400, 'A contest needs a prize.')
  return prizes
}

function submitContest(call: Call) {
  const { world, me } = call
  const page = readActingPage(call, 'pageId', 'full_access')
  if (!(page ?? me).is_verified)
    throw new Refusal(403, 'Only verified people and pages can hold a contest.')
  const end = Date.parse(call.required('endDate'))
  if (!(end > Date.now())) throw new Refusal(400, 'A contest must end in the future.')
  const prizes = readPrizes(call)
  const now = new Date().toISOString()
  const fields = {
    title: call.required('title').trim(),
    description: call.required('description').trim(),
    phone: call.required('phone').trim(),
    website: call.text('website')?.trim() || undefined,
    type: call.text('type') ?? 'SMALL_PHOTO',
    allowedTypes: call.choice('allowedTypes', allowedTypes) ?? 'ALL',
    winnerCount: Math.max(1, Math.floor(call.number('winnerCount') ?? prizes.length)),
  }
  if (call.files('coverImage').some(({ mimeType }) => !mimeType.startsWith('image/')))
    throw new Refusal(400, 'The cover must be a photo.')
  const contests = contestsOf(world)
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
  return serializeContest(world, contest, me)
}

function vote(call: Call) {
  const post = visiblePost(call)
  const contest = contestsOf(call.world).find(post.contest)
  if (!contest) throw new Refusal(400, 'This post takes part in no contest.')
  if (!isLive(contest)) throw new Refusal(400, 'This contest is over.')
  const voted = !post.voters.delete(call.me.id)
  if (voted) post.voters.add(call.me.id)
  return { voted, voteCount: countVotes(post) }
}

export function register(server: ApiServer) {
  server.get('/contests', { allowsGuests: true }, list)
  server.get('/contests/:id', { allowsGuests: true }, (call) =>
    serialize(call, visibleContest(call)),
  )
  server.get('/contests/:id/leaderboard', { allowsGuests: true }, (call) => {
    const { world, viewer } = call
    const contest = visibleContest(call)
    return {
      items: call
        .paginate(entriesOf(world, contest, viewer))
        .map((entry) => serializePost(world, entry, viewer)),
      ...viewerRank(world, contest, viewer, readViewingPage(call, 'viewerPageId')),
    }
  })
  server.post('/contests', submitContest)
  server.post('/contests/:id/vote', vote)

  server.staff.makeEditable<Contest>('contest', {
    records: contestsOf,
    onChange: (world, contest, before) => {
      if (contest.status === before.status || contest.status === 'PENDING') return
      notify(world, peopleOf(world).get(contest.creator), {
        type: `CONTEST_${contest.status}`,
        ...(contest.page && { recipient_page_id: contest.page }),
      })
    },
    serialize: (world, contest) => serializeContest(world, contest),
  })
}
