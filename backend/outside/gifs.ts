/** The GIFs in `media/files/gifs`, each with its search words. */
const GIF_FILES: { file: string; words: string[] }[] = [
  { file: 'dhonnobad', words: ['thanks', 'thank you', 'dhonnobad', 'ধন্যবাদ', 'namaste'] },
  { file: 'laughing', words: ['laugh', 'haha', 'lol', 'funny', 'হাসি'] },
  { file: 'clapping', words: ['clap', 'bravo', 'well done', 'congratulations', 'সাবাশ'] },
  { file: 'heart', words: ['love', 'heart', 'miss you', 'sweet', 'ভালোবাসা'] },
  { file: 'cat-wave', words: ['hi', 'hello', 'cat', 'bye', 'বিড়াল'] },
  { file: 'rain-cloud', words: ['rain', 'sad', 'cry', 'monsoon', 'বৃষ্টি'] },
  { file: 'tea-steam', words: ['tea', 'cha', 'good morning', 'break', 'চা'] },
  { file: 'rickshaw', words: ['rickshaw', 'on my way', 'late', 'go', 'রিকশা'] },
  { file: 'chokka', words: ['cricket', 'six', 'chokka', 'tiger', 'ছক্কা'] },
  { file: 'moon-night', words: ['good night', 'eid mubarak', 'moon', 'sleep', 'শুভ রাত্রি'] },
  { file: 'party', words: ['party', 'happy birthday', 'celebrate', 'dance', 'জন্মদিন'] },
  { file: 'wow', words: ['wow', 'surprised', 'omg', 'really', 'বাহ'] },
]

/**
 * `file` is shared by five entries, while `id` is unique: `heart-1` has the title "love" and
 * `heart-2` the title "heart".
 */
type Gif = { id: string; title: string; file: string }

/** Each GIF five times, under different titles. In rounds, so that its copies are far apart. */
const GIFS: Gif[] = [0, 1, 2, 3, 4].flatMap((copy) =>
  GIF_FILES.map(({ file, words }) => ({
    id: `${file}-${copy + 1}`,
    title: words[copy] ?? file,
    file,
  })),
)

/**
 * A word matches if it contains the query or is contained in it. So `rick` finds the rickshaw, and
 * `thanks a lot` finds `dhonnobad` through its word "thanks".
 */
export const findGifs = (text = ''): Gif[] => {
  const query = text.trim().toLowerCase()
  // Blank text gives all 12 × 5 = 60 entries. This is the shared list itself, so callers must not
  // change it.
  if (!query) return GIFS
  const matchingFiles = GIF_FILES.filter(({ file, words }) =>
    [file, ...words].some((word) => word.includes(query) || query.includes(word)),
  ).map(({ file }) => file)
  // Filtering the full list keeps its rounds, so copies stay apart when several files match.
  return GIFS.filter((gif) => matchingFiles.includes(gif.file))
}
