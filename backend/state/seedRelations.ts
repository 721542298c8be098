import type { Relations } from './relations'

const nabila = 101
const [tanvir, farzana, rafiq, sumaiya, arif, ayesha] = [102, 103, 104, 105, 107, 109]

const friends: [number, number][] = [
  [nabila, tanvir],
  [nabila, ayesha],
  [tanvir, farzana],
  [tanvir, arif],
  [ayesha, farzana],
]

const follows: [number, number][] = [
  [nabila, farzana],
  [farzana, nabila],
  [rafiq, nabila],
  [nabila, arif],
  [rafiq, tanvir],
  [sumaiya, tanvir],
]

export function seedRelations(relations: Relations) {
  for (const [a, b] of friends) relations.accept(relations.requestFriendship(a, b))
  for (const [follower, followed] of follows) relations.follow(follower, followed)
  relations.requestFriendship(rafiq, nabila)
  relations.requestFriendship(nabila, sumaiya)

  // Forty followers of Nabila, to fill long lists.
  for (let person = 201; person <= 240; person += 1) {
    relations.follow(person, nabila)
    if (person % 4 === 0) relations.accept(relations.requestFriendship(person, person - 1))
  }
  // Friends of Nabila's friends, as suggestions for her. Each is also a friend of the next one: a
  // benchmark goes from profile to profile through their lists of friends.
  for (let person = 241; person <= 250; person += 1) {
    relations.accept(relations.requestFriendship(person, person % 2 ? tanvir : ayesha))
    if (person < 250) relations.accept(relations.requestFriendship(person, person + 1))
  }
}
