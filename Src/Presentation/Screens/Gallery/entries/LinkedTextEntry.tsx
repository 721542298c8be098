import { LinkableText } from '@/Presentation/DeepLinks/LinkableText'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { Example } from './Example'

const postText =
  'Blood drive at the medical college on Friday, all groups are welcome. Bring a friend! Sign up at https://donate.example.org/dhaka/friday?group=all or ask at the gate. #blood #dhaka'
const bengaliPostText =
  'শুক্রবার মেডিকেল কলেজে রক্তদান কর্মসূচি, সব গ্রুপের দাতারা আসতে পারেন। বন্ধুদের সঙ্গে নিয়ে আসুন, একটি ব্যাগ রক্ত একটি জীবন বাঁচাতে পারে। বিস্তারিত জানতে গেটে যোগাযোগ করুন।'

export function LinkedTextEntry() {
  const textStyle = { color: useDravikTheme().primaryContent, fontSize: 14 }
  return (
    <>
      <Example name="whole">
        <LinkableText text={postText} textStyle={textStyle} />
      </Example>
      <Example name="folded">
        <LinkableText text={postText} textStyle={textStyle} expandable />
      </Example>
      <Example name="folded, Bengali">
        <LinkableText text={bengaliPostText} textStyle={textStyle} expandable />
      </Example>
      <Example name="two lines">
        <LinkableText text={postText} textStyle={textStyle} numberOfLines={2} />
      </Example>
    </>
  )
}
