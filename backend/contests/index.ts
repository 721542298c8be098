import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { visiblePost } from '../posts/access'
import { showPost } from '../posts/show'
import { votesFor } from '../posts/standing'
import { actingPage, pagesOf, viewingPage } from '../world/pages'
import { peopleOf } from '../world/people'
import { allowedTypes, type Contest, contestsOf, isLive, isOwnContest } from './contests'
import { entriesOf, showContest, viewerStanding } from './show'

const statuses = ['PENDING', 'APPROVED', 'REJECTED'] as const

const show = (call: Call, contest: Contest) =>
  showContest(call.world, contest, call.viewer, viewingPage(call, 'viewerPageId'))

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
    .map((contest) => show(call, contest))
}

function sentPrizes(call: Call): Contest['prizes'] {
  const prizeRows = call.json('prizes')
  const prizes = (Array.isArray(prizeRows) ? prizeRows : []).flatMap((prize, index) => {
    const description = String(prize?.description ?? '').trim()
    return description ? [{ rank: String(prize.rank ?? index + 1), description }] : []
  })
  if (prizes.length === 0) throw new Refusal(400, 'A contest needs a prize.')
  return prizes
}

function submit(call: Call) {
  const { world, me } = call
  const page = actingPage(call, 'pageId', 'full_access')
  if (!(page ?? me).is_verified)
    throw new Refusal(403, 'Only verified people and pages can hold a contest.')
  const end = Date.parse(call.needed('endDate'))
  if (!(end > Date.now())) throw new Refusal(400, 'A contest must end in the future.')
  const prizes = sentPrizes(call)
  const now = new Date().toISOString()
  const sketch = {
    title: call.needed('title').trim(),
    description: call.needed('description').trim(),
    phone: call.needed('phone').trim(),
    website: call.text('website')?.trim() || undefined,
    type: call.text('type') ?? 'SMALL_PHOTO',
    allowedTypes: call.choice('allowedTypes', allowedTypes) ?? 'ALL',
    winnerCount: Math.max(1, Math.floor(call.number('winnerCount') ?? prizes.length)),
  }
  if (call.files('coverImage').some(({ mimeType }) => !mimeType.startsWith('image/')))
    throw new Refusal(400, 'The cover must be a photo.')
  const contests = contestsOf(world)
  const contest = contests.add({
    ...sketch,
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
  return showContest(world, contest, me)
}

function vote(call: Call) {
  const post = visiblePost(call)
  const contest = contestsOf(call.world).find(post.contest)
  if (!contest) throw new Refusal(400, 'This post takes part in no contest.')
  if (!isLive(contest)) throw new Refusal(400, 'This contest is over.')
  const voted = !post.voters.delete(call.me.id)
  if (voted) post.voters.add(call.me.id)
  return { voted, voteCount: votesFor(post) }
}

export function register(server: Frame) {
  server.get('/contests', { open: true }, list)
  server.get('/contests/:id', { open: true }, (call) => show(call, visibleContest(call)))
  server.get('/contests/:id/leaderboard', { open: true }, (call) => {
    const { world, viewer } = call
    const contest = visibleContest(call)
    return {
      items: call
        .paged(entriesOf(world, contest, viewer))
        .map((entry) => showPost(world, entry, viewer)),
      ...viewerStanding(world, contest, viewer, viewingPage(call, 'viewerPageId')),
    }
  })
  server.post('/contests', submit)
  server.post('/contests/:id/vote', vote)

  server.staff.manage<Contest>('contest', {
    records: contestsOf,
    changed: (world, contest, before) => {
      if (contest.status === before.status || contest.status === 'PENDING') return
      notify(world, peopleOf(world).get(contest.creator), {
        type: `CONTEST_${contest.status}`,
        ...(contest.page && { recipient_page_id: contest.page }),
      })
    },
    show: (world, contest) => showContest(world, contest),
  })
}
