import { equal } from 'node:assert/strict'

const COMPOSER = "What's on your mind?"

/** Somebody asks for blood, and somebody else offers theirs. */
export default async function blood({ open, look, server }) {
  const nabila = await open('u-nabila')
  await nabila.press(COMPOSER)
  await nabila.press('CreatePostScreen', 'Blood')
  await nabila.press('O-')
  await nabila.type('Patient Name', 'Rahima Begum')
  await nabila.type('Hospital Name', 'Dhaka Medical College')
  // Chooses tomorrow: if the phone is in another time zone, today may be over in Bangladesh.
  nabila.days.push(Date.now() + 24 * 3_600_000)
  await nabila.press('Needed Date…')
  await nabila.press('CreatePostScreen', 'Locate Me')
  await nabila.see('CreatePostScreen', 'Clear location')
  await nabila.type('Contact', '01700000101')
  await look(nabila, 'asked')
  await nabila.press('CreatePostScreen', 'Post')
  await nabila.see('feed-list')

  const callApi = await server.as('u-tanvir')
  const posts = await callApi('/posts/user/u-nabila')
  const post = posts.find((candidate) => JSON.stringify(candidate).includes('Rahima Begum'))
  const tanvir = await open('u-tanvir')
  await tanvir.follow(`https://tarnivel.test/post/${post.post_id}`)
  await tanvir.press('PostDetailsScreen', 'Donate Now')
  await look(tanvir, 'offer')
  await tanvir.press('Confirm Donation')
  await tanvir.see('Thank you for your generous offer! The requester will be notified.')
  await look(tanvir, 'thanked')

  await nabila.press('Notifications…')
  await look(nabila, 'told')
  await nabila.press('NotificationScreen', 'Tanvir Hossain…')
  await nabila.press('See Donor List')
  await nabila.press('RequestDonorListScreen', 'Tanvir Hossain…')
  await nabila.press('Accept request')
  await nabila.answer('OK')
  await look(nabila, 'accepted')
  await nabila.press('Get Directions')
  nabila.opens('https://www.google.com/maps/dir/?api=1&destination=23.8223,90.3654')
  const [donation] = await callApi('/donations/my-history')
  equal(donation.status, 'ACCEPTED')
}
