/*
 * Collects the `register` function of every feature and runs them in turn on one server. The
 * imports are renamed because each feature exports the same name.
 */
import { register as ads } from './ads'
import { register as auth } from './auth'
import { register as chats } from './chats'
import { register as comments } from './comments'
import { register as connections } from './connections'
import { register as contests } from './contests'
import { register as control } from './control'
import { register as dodar } from './dodar'
import type { ApiServer } from './frame/apiServer'
import { register as media } from './media'
import { register as notifications } from './notifications'
import { register as outside } from './outside'
import { register as pages } from './pages'
import { register as people } from './people'
import { register as posts } from './posts'
import { register as requests } from './requests'
import { register as search } from './search'
import { register as stories } from './stories'
import { register as support } from './support'
import { register as uploads } from './uploads'
import { register as wallet } from './wallet'

/** All features of the server. Add new ones here. */
const features: ((server: ApiServer) => void)[] = [
  control,
  auth,
  people,
  connections,
  pages,
  notifications,
  media,
  outside,
  posts,
  comments,
  search,
  chats,
  requests,
  contests,
  uploads,
  dodar,
  stories,
  wallet,
  ads,
  support,
]

/**
 * Must run once per server and before it starts to listen: Fastify refuses a second route with the
 * same method and path, and any route that is added after the start. A feature that is missing
 * from the list has no calls at all.
 */
export function registerFeatures(server: ApiServer) {
  for (const register of features) register(server)
}
