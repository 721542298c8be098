import { LinkableText } from '@/Presentation/DeepLinks/LinkableText'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { State } from './State'

const post =
  'Blood drive at the medical college on Friday, all groups are welcome. Bring a friend! Sign up at https://donate.example.org/dhaka/friday?group=all or ask at the gate. #blood #dhaka'
const bengaliPost =
  'শুক্রবার মেডিকেল কলেজে রক্তদান কর্মসূচি, সব গ্রুপের দাতারা আসতে পারেন। বন্ধুদের সঙ্গে নিয়ে আসুন, একটি ব্যাগ রক্ত একটি জীবন বাঁচাতে পারে। বিস্তারিত জানতে গেটে যোগাযোগ করুন।'

export function LinkedTextEntry() {
  const textStyle = { color: useDravikTheme().primaryContent, fontSize: 14 }
  return (
    <>
      <State name="whole">
        <LinkableText text={post} textStyle={textStyle} />
      </State>
      <State name="folded">
        <LinkableText text={post} textStyle={textStyle} expandable />
      </State>
      <State name="folded, Bengali">
        <LinkableText text={bengaliPost} textStyle={textStyle} expandable />
      </State>
      <State name="two lines">
        <LinkableText text={post} textStyle={textStyle} numberOfLines={2} />
      </State>
    </>
  )
}
