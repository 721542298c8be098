/**
 * The chat of Nabila ("n") and Tanvir ("t"), oldest message first. "+" begins another day.
 * `seedChats` replaces what is in angle brackets.
 */
export const tanvirChat = `
t|নাবিলা, তুমি কি কাল ক্লাসে আছ?
n|আছি। কেন, নোট লাগবে?
t|নোট না, ছাতা। আমারটা বাসে রেখে আসছি 😅
n|আবার!
t|তিন নম্বরটা এ বছর।
n|নিয়ে আসব। লালটা, হারালে খবর আছে।
t|Red umbrella, noted. Guarded with my life.
+
n|ছাতা কোথায়?
t|ছাতা ভালো আছে। ও একটু বেড়াতে গেছে।
n|TANVIR.
t|<gif:laughing>
n|I am not laughing.
t|Found it! Under the canteen table. চা খাওয়াব।
n|দুই কাপ।
t|Deal.
+
t|শুক্রবার মাঠে আসছ? শেষ ম্যাচ।
n|কয়টায়?
t|বিকেল চারটা। মিরপুর ১০ নম্বরের মাঠ।
n|Do I have to understand the rules this time?
t|Just clap when I clap.
n|ঠিক আছে, আমি তালি দিতে পারি।
t|<photo:cricket>
t|গত সপ্তাহের। বলটা এখনও খুঁজছি।
n|হাহাহা, ছাদে গেছে নিশ্চয়ই!
t|চাচা ফেরত দেয় না 😭
+
n|Good game yesterday! তোমার শেষ ওভারটা 👏
t|You clapped at the wrong time, twice.
n|I clapped with feeling.
t|True. Best supporter.
n|ছবিগুলো পাঠাও না।
t|<photo:selfie-tanvir>
t|বাকিগুলো রাতে দিব, ডেটা শেষ।
n|ওকে, ওয়াইফাই পেলে দিও।
+
n|আম্মু জিজ্ঞেস করছে তুমি শুক্রবার খাবে কি না।
t|What is she cooking?
n|ইলিশ।
t|I am already at the door.
n|<photo:ilish>
t|😍😍😍
t|বৃষ্টি হলেও আসব। ছাতা ছাড়া।
n|ছাতা ছাড়াই ভালো, নিরাপদ।
t|<voice:roof-guitar>
n|এটা তুমি বাজাচ্ছ?? দারুণ!
t|ছাদে বসে, গতকাল। গিটারটা বড় ভাইয়ের।
n|Play it on Friday, please.
t|If there is second helping of ilish, yes.
+
t|<post:po-sunset>
t|এই ঘাটটা থেকে সূর্যাস্ত দেখতে যাবে? দশ টাকা নৌকা।
n|কবে?
t|শনিবার, পাঁচটার মধ্যে পৌঁছাতে হবে।
n|আয়েশাকেও বলি?
t|Of course. She brings the snacks.
n|<deleted>
n|ভুল চ্যাটে চলে গেছিল 🙈
t|I saw nothing.
+
n|শনিবারেরটা কি এখনও ঠিক আছে?
t|একদম। <edited>
n|আমি সাড়ে চারটায় সদরঘাট গেটে থাকব।
t|Gate 3, beside the tea stall with the blue roof.
n|নীল ছাদ, পেলাম ম্যাপে।
t|ক্যামেরা আনব। তুমি শাড়ি পরবে বলেছিলে 😏
n|বলেছিলাম, যদি বৃষ্টি না হয়।
t|আবহাওয়া বলছে রোদ।
n|তোমার আবহাওয়া আর আমার আবহাওয়া এক না।
t|<gif:rain-cloud>
t|Bring the red umbrella. Just in case.
`

/** More chats of Nabila, newest first: "person|messages". "n:" marks hers, "?" unread ones. */
export const otherChats = `
109|শনিবার নৌকায় যাচ্ছি আমরা, আসবে?|n:আসব! ফুচকা আমি আনব।|মোট তিনজন?|n:হ্যাঁ, তুমি, আমি আর তানভীর।|?Perfect. O+ কারও লাগবে কি না জিজ্ঞেস করছিল হাসপাতাল, পরে বলি।
103|Your reel from the tea garden 😍|n:Thank you! তিনবার পড়ে গেছি ওটা করতে।|?হাহাহা, ওই অংশটাও পোস্ট করো!
201|আপনার রান্নাঘরের রেসিপিটা দারুণ ছিল।|n:ধন্যবাদ আপু! 💛
202|আসসালামু আলাইকুম, ইউনিভার্সিটির অ্যালামনাই মিটিং কবে?|n:ওয়ালাইকুম আসালাম। ২৫ তারিখ, টিএসসি।|Okay, noted.
203|Are you selling the books?|n:Two are left. Humayun and a dictionary.|?হুমায়ূনটা আমি নেব।
204|মন্টুর জন্য ভ্যাকসিন কোথায় দেন?|n:ধানমন্ডি ২৭-এ একটা ভেট আছে, খুব যত্ন করে।|অনেক ধন্যবাদ 🐈
205|Trip to Srimangal in January, 12 people so far.|n:Count me in if there is a train.
206|বাসা থেকে বের হয়েছেন?|n:পাঁচ মিনিট।|আপনার পাঁচ মিনিট মানে আধা ঘণ্টা 😄
207|Happy birthday!! 🎂|n:Thank you so much!
208|কাল পরীক্ষার সিট প্ল্যান পেয়েছ?|n:গ্রুপে দিয়েছে, দেখো।
210|Can I use your sunset photo for our poster?|n:Of course, just put my name.
211|চাচা বলেছেন গাছগুলো কাল আসবে।|n:কাল বিকেলে আমি বাসায় আছি।
212|Is the yoga class still on?|n:Every Sunday at seven.
213|আপনার স্টোরির গানটার নাম কী?|n:“টিনের চাল”, অ্যাপেই আছে।
215|Found your student card near gate 2!|n:You saved my life 🙏
216|রিকশা আর্টের কর্মশালায় যাচ্ছেন?|n:যাচ্ছি, দুজনের জায়গা আছে।
217|Thanks for the blood donor contact.|n:Did it work out?|Yes, he is home now.
219|বইমেলায় কোন দিন যাবে?|n:শুক্রবার ছাড়া যেকোনো দিন।
220|Good morning ☀️|n:সুপ্রভাত!
222|চাবিটা দারোয়ানের কাছে রেখে গেলাম।|n:পেয়েছি, ধন্যবাদ।
`
