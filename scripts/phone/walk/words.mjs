// Scenarios name views by their English texts. This translates the names, so that they also match
// when the app is in Bengali.
import { load } from '../../setup.mjs'

const folder = 'Src/Presentation/Translations'
const tables = await Promise.all(
  ['en', 'bn'].flatMap((language) =>
    ['homeScreen', 'authOnboardingStack'].map((name) => load(`${folder}/${language}/${name}.ts`)),
  ),
)
const { inDigits } = await load(`${folder}/numbers.ts`)

/** All texts of a translation table, sorted by key: a text has the same index in each language. */
const textsIn = (table) =>
  typeof table === 'string'
    ? [table]
    : Object.keys(table)
        .sort()
        .flatMap((key) => textsIn(table[key]))

/** For each English text without placeholders, its Bengali translations: there can be several. */
const plain = new Map()
const withValues = []
for (const at of [0, 1]) {
  const bengali = textsIn(tables[at + 2])
  for (const [index, english] of textsIn(tables[at]).entries()) {
    if (english.includes('{{')) withValues.push([english, bengali[index]])
    else plain.set(english, [...(plain.get(english) ?? []), bengali[index]])
  }
}

const literally = (text) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

function filled([english, bengali], name) {
  const names = Array.from(english.matchAll(/{{(\w+)}}/g), ([, value]) => value)
  const pattern = literally(english).replace(/\\{\\{\w+\\}\\}/g, '(.+)')
  const found = new RegExp(`^${pattern}$`, 's').exec(name)
  // Skips texts that consist only of a placeholder, such as "{{name}}": they match any name.
  if (!found || found.includes(name, 1)) return []
  const partFor = (value) => found[names.indexOf(value) + 1]
  return [bengali.replace(/{{(\w+)}}/g, (_, value) => inBengali(partFor(value))[0])]
}

/** Translates the label of a field together with its value, such as "Blood Group: AB+". */
function fieldInBengali(name) {
  const at = name.indexOf(': ')
  if (at < 0) return []
  return inBengali(name.slice(0, at)).flatMap((field) =>
    inBengali(name.slice(at + 2)).map((value) => `${field}: ${value}`),
  )
}

/** All names that a view with this English name may have in Bengali. */
function inBengali(name) {
  if (plain.has(name)) return plain.get(name)
  const found = [...withValues.flatMap((pair) => filled(pair, name)), ...fieldInBengali(name)]
  return found.length > 0 ? found : [inDigits(name, 'bn')]
}

const own = new RegExp(
  `^(${tables
    .flatMap(textsIn)
    .map((text) => literally(text).replace(/\\{\\{\w+\\}\\}/g, '[^ ]+'))
    .join('|')})$`,
)
/** Whether a text is from the translation tables, rather than written by a person. */
export const isOwnText = (text) => own.test(text)

/**
 * The pattern for a view's name in this language. That of "Messages…" matches all names that start
 * with "Messages".
 */
export function nameIn(language, name) {
  const words = name.replace(/…$/, '')
  const all = language === 'bn' ? [words, ...inBengali(words)] : [words]
  return new RegExp(`^(${all.map(literally).join('|')})${words === name ? '$' : ''}`)
}
