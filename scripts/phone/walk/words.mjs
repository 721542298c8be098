// Roads are written in English. This finds the same words on a phone that speaks Bengali.
import { load } from '../../setup.mjs'

const folder = 'Src/Presentation/Translations'
const tables = await Promise.all(
  ['en', 'bn'].flatMap((language) =>
    ['homeScreen', 'authOnboardingStack'].map((name) => load(`${folder}/${language}/${name}.ts`)),
  ),
)
const { inDigits } = await load(`${folder}/numbers.ts`)

/** All texts of a table, in order. */
const textsIn = (table) =>
  typeof table === 'string'
    ? [table]
    : Object.keys(table)
        .sort()
        .flatMap((key) => textsIn(table[key]))

/** By an English text: what it is in Bengali, which can differ from place to place. */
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
  // Some texts consist of nothing but values.
  if (!found || found.includes(name, 1)) return []
  const partFor = (value) => found[names.indexOf(value) + 1]
  return [bengali.replace(/{{(\w+)}}/g, (_, value) => inBengali(partFor(value))[0])]
}

/** Fields are called after what they hold, too: "Blood Group: AB+". */
function fieldInBengali(name) {
  const at = name.indexOf(': ')
  if (at < 0) return []
  return inBengali(name.slice(0, at)).flatMap((field) =>
    inBengali(name.slice(at + 2)).map((value) => `${field}: ${value}`),
  )
}

/** All that it may be called there. */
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
/** Whether the app says this, and not one of its people. */
export const isOwnText = (text) => own.test(text)

/** What something is called there. "Messages…" is whatever begins with that. */
export function nameIn(language, name) {
  const words = name.replace(/…$/, '')
  const all = language === 'bn' ? [words, ...inBengali(words)] : [words]
  return new RegExp(`^(${all.map(literally).join('|')})${words === name ? '$' : ''}`)
}
