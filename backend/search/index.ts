import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HandlerResult } from '../frame/httpError'
import { serializePage } from '../pages/serialize'
import { serializePersonSummary } from '../people/serialize'
import { findVisiblePosts } from '../posts/lists'
import { serializePost } from '../posts/serialize'
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import { relationsOf } from '../state/relations'
import { createMatcher } from './matching'

/** Sorts by number of followers. A hidden number counts as 0. */
const byFollowers = (a: { followers_count?: number }, b: { followers_count?: number }) =>
  (b.followers_count ?? 0) - (a.followers_count ?? 0)

function searchPeople(call: Call) {
  const { state, viewer } = call
  const matches = createMatcher(call.text('searchTerm') ?? '')
  const found = peopleOf(state).where(
    (person) =>
      person.isProfileComplete &&
      matches(person.name, person.username) &&
      !relationsOf(state).areBlocked(viewer?.id, person.id),
  )
  return call.paginate(
    found.map((person) => serializePersonSummary(state, person, viewer)).sort(byFollowers),
  )
}

function searchPages(call: Call) {
  const { state, viewer } = call
  const matches = createMatcher(call.text('searchTerm') ?? '')
  const found = pagesOf(state).pages.where((page) =>
    matches(page.name, page.username, page.category),
  )
  return call.paginate(found.map((page) => serializePage(state, page, viewer)).sort(byFollowers))
}

function searchPosts(call: Call) {
  const matches = createMatcher(call.text('searchTerm') ?? '')
  const found = findVisiblePosts(call, ({ content }) => matches(content))
  return call.paginate(found).map((post) => serializePost(call.state, post, call.viewer))
}

const urgentLevels = ['HIGH', 'CRITICAL']

/** Finds open blood requests. A blood group such as "O+" is matched exactly, with its sign. */
function searchBloodRequests(call: Call) {
  const term = (call.text('searchTerm') ?? '').toUpperCase()
  const bloodGroup = term.match(/\b(?:AB|A|B|O)[+-]/)?.[0]
  const otherWords = bloodGroup ? term.replace(bloodGroup, '').trim() : term
  const matches = createMatcher(otherWords)
  const found = findVisiblePosts(call, ({ content, blood_request: bloodRequest }) => {
    if (bloodRequest?.status !== 'ACTIVE') return false
    if (bloodGroup && bloodRequest.blood_group !== bloodGroup) return false
    const { location, hospital_name, patient_name, blood_group } = bloodRequest
    return otherWords
      ? matches(content, location, hospital_name, patient_name, blood_group, 'blood রক্ত')
      : bloodGroup !== undefined
  })
  return call.paginate(found).map((post) => {
    const { blood_request: bloodRequest, user, page } = serializePost(call.state, post, call.viewer)
    const { blood_group, location, urgency_level } = bloodRequest as NonNullable<
      typeof post.blood_request
    >
    return {
      id: post.id,
      post_id: post.post_id,
      blood_group,
      location,
      content: post.content,
      urgent: urgentLevels.includes(urgency_level ?? ''),
      user,
      page,
    }
  })
}

export function register(server: ApiServer) {
  const forGuests = { allowsGuests: true }
  server.get('/search', forGuests, (call) => {
    const data = { users: searchPeople(call), posts: searchPosts(call), pages: searchPages(call) }
    return new HandlerResult(undefined, { topLevelFields: { data } })
  })
  server.get('/search/users', forGuests, (call) => ({ results: searchPeople(call) }))
  server.get('/search/pages', forGuests, (call) => ({ results: searchPages(call) }))
  server.get('/search/posts', forGuests, (call) => ({ results: searchPosts(call) }))
  server.get('/search/requests', forGuests, (call) => ({ results: searchBloodRequests(call) }))
}
