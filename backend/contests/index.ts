import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { visiblePost } from '../posts/access'
import { votesFor } from '../posts/standing'
import { contestsOf, isLive } from './contests'

export function register(server: Frame) {
  server.post('/contests/:id/vote', (call) => {
    const post = visiblePost(call)
    const contest = contestsOf(call.world).find(post.contest)
    if (!contest) throw new Refusal(400, 'This post takes part in no contest.')
    if (!isLive(contest)) throw new Refusal(400, 'This contest is over.')
    const voted = !post.voters.delete(call.me.id)
    if (voted) post.voters.add(call.me.id)
    return { voted, voteCount: votesFor(post) }
  })
}
