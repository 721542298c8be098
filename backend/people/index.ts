/*
 * Registers the routes for profiles and privacy, the presence events and the staff editing of
 * people on one server.
 */
import type { ApiServer } from '../frame/apiServer'
import { registerPresenceEvents } from './presence'
import { registerPrivacyRoutes } from './privacy'
import { registerProfileRoutes } from './profile'
import { makePeopleEditable } from './staff'

export function register(server: ApiServer) {
  registerProfileRoutes(server)
  registerPrivacyRoutes(server)
  registerPresenceEvents(server)
  makePeopleEditable(server)
}
