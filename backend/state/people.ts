import { Records } from '../frame/records'
import type { Person } from './person'
import { seedPeople } from './seedPeople'
import { defineData } from './serverState'

export const peopleOf = defineData((state) => {
  const people = new Records<Person>('person', (person) => [person.user_id, person.username])
  for (const person of seedPeople(state)) people.add(person)
  return people
})
