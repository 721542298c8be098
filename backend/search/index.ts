import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Reply } from '../frame/refusal'
import { showPage } from '../pages/show'
import { showCard } from '../people/show'
import { visiblePosts } from '../posts/lists'
import { showPost } from '../posts/show'
import { pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import { relationsOf } from '../world/relations'
import { matcher } from './matching'

/** Sorts by number of followers. A hidden number counts as 0. */
const byFame = (one: { followers_count?: number }, other: { followers_count?: number }) =>
  (other.followers_count ?? 0) - (one.followers_count ?? 0)

function people(call: Call) {
  const { world, viewer } = call
  const matches = matcher(call.text('searchTerm') ?? '')
  const found = peopleOf(world).where(
    (person) =>
      person.isProfileComplete &&
      matches(person.name, person.username) &&
      !relationsOf(world).areBlocked(viewer?.id, person.id),
  )
  return call.paged(found.map((person) => showCard(world, person, viewer)).sort(byFame))
}

function pages(call: Call) {
  const { world, viewer } = call
  const matches = matcher(call.text('searchTerm') ?? '')
  const found = pagesOf(world).pages.where((page) =>
    matches(page.name, page.username, page.category),
  )
  return call.paged(found.map((page) => showPage(world, page, viewer)).sort(byFame))
}

function posts(call: Call) {
  const matches = matcher(call.text('searchTerm') ?? '')
  const found = visiblePosts(call, ({ content }) => matches(content))
  return call.paged(found).map((post) => showPost(call.world, post, call.viewer))
}

const urgent = ['HIGH', 'CRITICAL']

/** Finds open blood requests. A blood group such as "O+" is matched exactly, with its sign. */
function requests(call: Call) {
  const term = (call.text('searchTerm') ?? '').toUpperCase()
  const group = term.match(/\b(?:AB|A|B|O)[+-]/)?.[0]
  const rest = group ? term.replace(group, '').trim() : term
  const matches = matcher(rest)
  const found = visiblePosts(call, ({ content, blood_request: request }) => {
    if (request?.status !== 'ACTIVE') return false
    if (group && request.blood_group !== group) return false
    const { location, hospital_name, patient_name, blood_group } = request
    return rest
      ? matches(content, location, hospital_name, patient_name, blood_group, 'blood রক্ত')
      : group !== undefined
  })
  return call.paged(found).map((post) => {
    const { blood_request: request, user, page } = showPost(call.world, post, call.viewer)
    const { blood_group, location, urgency_level } = request as NonNullable<
      typeof post.blood_request
    >
    return {
      id: post.id,
      post_id: post.post_id,
      blood_group,
      location,
      content: post.content,
      urgent: urgent.includes(urgency_level ?? ''),
      user,
      page,
    }
  })
}

export function register(server: Frame) {
  const open = { open: true }
  server.get('/search', open, (call) => {
    const data = { users: people(call), posts: posts(call), pages: pages(call) }
    return new Reply(undefined, { beside: { data } })
  })
  server.get('/search/users', open, (call) => ({ results: people(call) }))
  server.get('/search/pages', open, (call) => ({ results: pages(call) }))
  server.get('/search/posts', open, (call) => ({ results: posts(call) }))
  server.get('/search/requests', open, (call) => ({ results: requests(call) }))
}
