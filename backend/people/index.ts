import type { ApiServer } from '../frame/apiServer'
import { registerPresence } from './presence'
import { registerPrivacy } from './privacy'
import { registerProfiles } from './profile'
import { registerPeopleForStaff } from './staff'

export function register(server: ApiServer) {
  registerProfiles(server)
  registerPrivacy(server)
  registerPresence(server)
  registerPeopleForStaff(server)
}
