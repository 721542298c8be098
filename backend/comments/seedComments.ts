/*
 * Builds the sample comments for a server state as one flat list. The written thread on one post
 * comes first, then its picture comments, then short remarks picked at random for other posts with
 * enough reactions. All of them pass through one inner writer, which numbers a comment by its
 * place in the list, so the order of these steps decides the ids. The random picks share one
 * sequence, so a draw added early shifts the later ones.
 */
import { postsOf } from '../posts/posts'
import { type Actor, pageActor, personActor, Reactions } from '../posts/reactions'
import { type ServerState, seededRandom } from '../state/serverState'
import type { Comment } from './comment'

/** Comments on the post "po-monsoon", as "writer|text". ">" marks replies to the comment above. */
const rainPostComments = `
103|এই ছবিটা আমার দরকার ছিল আজ।
>102|তোমার জন্যই তোলা 😄
>103|মিথ্যা কথা, তবু ধন্যবাদ।
109|Which phone? Don’t say “it’s not about the phone”.
>102|It’s not about the phone.
>109|…
>102|OK it’s a three-year-old phone and a plastic bag.
101|The woman with the blue umbrella is every one of us.
207|নিউ মার্কেটের ওই চায়ের দোকানটা? মামার হাতে আদা চা?
>102|ওইটাই!
211|Is this for sale as a print?
>102|Message me, I’ll ask my printer.
204|মন্টু দেখে ঘুমিয়ে পড়েছে।
215|I can hear this picture.
218|Reflections 😍😍
page:103|বৃষ্টি + ছবি = খিচুড়ি। রেসিপি আজ রাতে।
>101|ম্যাডাম অ্যাডমিন, অপেক্ষায় আছি।
227|Saved as wallpaper.
233|গলির আলোটা কী সুন্দর ধরেছ ভাই।
>102|তোমার “পুরান ঢাকা” সিরিজ দেখে শেখা।
222|ছাতা কোথায় পাওয়া যায়? নীলটা।
230|Meanwhile my street is a river.
>206|Same. Somebody is fishing outside our gate.
>230|Send location.
239|First!! (I know I’m not.)
212|আমার ইউনিভার্সিটির দিনগুলো মনে পড়ে গেল।
236|Did the rickshawala get a copy?
>102|He did. He said his cap looks bad.
224|Studying with this open in another tab.
107|রিয়াদে আজ ৪৪ ডিগ্রি। একটু বৃষ্টি পাঠান।
>102|ভাই, ডিসেম্বরে এসে নিয়ে যান।
225|The wires! Dhaka’s real skyline.
208|Contest e dao, jitba.
>215|He can’t, I already entered 😌
219|চমৎকার।
213|হুডের লাল রঙটা আমার চাচার হাতের মনে হচ্ছে।
228|Where exactly is this? Going there now.
`
  .trim()
  .split('\n')

const shortComments = [
  'দারুণ!',
  'So true 😂',
  'ভাই, ঠিকানাটা দিয়েন।',
  'This made my day.',
  'আমিও যাব!',
  'Beautiful ❤️',
  'হাহাহা, একদম!',
  'Can you share the recipe?',
  'মাশাআল্লাহ।',
  'Where is this?',
  'আপু, কেমন আছেন?',
  'Take me with you next time.',
  'মনে হচ্ছে আমার গল্প।',
  '😍',
  'শেয়ার করলাম।',
  'I needed to read this today.',
]

/**
 * "page:103" loses its five-character prefix and becomes page 103, while a bare "103" becomes
 * person 103.
 */
const parseActor = (text: string): Actor =>
  text.startsWith('page:') ? pageActor(Number(text.slice(5))) : personActor(Number(text))

export function seedComments(state: ServerState): Comment[] {
  const random = seededRandom(11)
  const posts = postsOf(state)
  const comments: Comment[] = []
  const write = (fields: Pick<Comment, 'post' | 'writer' | 'content' | 'created_at'>): Comment => {
    // Ids count up from 5001. Nothing is taken out of the list, so they stay unique.
    const id = 5001 + comments.length
    const comment = { id, comment_id: `cm-${id}`, reactions: new Reactions(), ...fields }
    comments.push(comment)
    return comment
  }

  const rainPost = posts.find('po-monsoon')
  if (rainPost) {
    const pictures = [
      { writer: 'person:237', gif_url: '/media/gifs/rain-cloud.gif', content: '' },
      { writer: 'person:220', gif_url: '/media/gifs/clapping.gif', content: 'বস!' },
      {
        writer: 'person:216',
        image_url: '/media/photos/paper-boat.jpg',
        content: 'আমাদের গলি, একই সময়।',
      },
    ] as const
    const total = rainPostComments.length + pictures.length
    // Reads the length of the list, so it must be called before the comment is written and before
    // other posts add theirs. With 37 lines and 3 pictures, the first comment is 17 minutes old
    // and the last 17 × 1/40 minutes, about 25 seconds.
    const minutesAgo = () => 17 * (1 - comments.length / total)
    let parent: Comment | undefined
    for (const line of rainPostComments) {
      const [writer = '', content = ''] = line.replace('>', '').split('|')
      const created_at = state.ago({ minutes: minutesAgo() })
      const comment = write({ post: rainPost.id, writer: parseActor(writer), content, created_at })
      // A reply hangs on the last line without ">", so a run of replies shares one parent and
      // threads stay one level deep.
      if (line.startsWith('>')) comment.parent = parent?.id
      else parent = comment
      // The limit is drawn anew before each pass, so going on gets less likely: a fourth reaction
      // needs a draw above 3/7.
      for (let liker = 0; liker < random() * 7; liker += 1)
        comment.reactions.set(personActor(201 + Math.floor(random() * 40)), 'LOVE')
    }
    for (const { writer, content, ...picture } of pictures) {
      const created_at = state.ago({ minutes: minutesAgo() })
      Object.assign(write({ post: rainPost.id, writer, content, created_at }), picture)
    }
  }

  for (const post of posts.all()) {
    if (post === rainPost || post.reactions.total() < 6) continue
    const age = Date.now() - Date.parse(post.created_at)
    // Six reactions give no comment or one; 27 or more give at most eight.
    const count = Math.floor(random() * Math.min(9, post.reactions.total() / 3))
    // The index is at most 7, so the factor falls from 0.9 to about 0.26: comments run oldest
    // first, after the post and before now.
    for (let index = 0; index < count; index += 1)
      write({
        post: post.id,
        writer: personActor(201 + Math.floor(random() * 50)),
        content: shortComments[Math.floor(random() * shortComments.length)] ?? '',
        created_at: new Date(Date.now() - age * (0.9 - index / 11)).toISOString(),
      })
  }
  return comments
}
