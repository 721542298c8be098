// Scenarios name views by their English texts. This translates the names, so that they also match
// when the app is in Bengali.
import { loadTypeScript } from '../../setup.mjs'

const folder = 'Src/Presentation/Translations'
const tables = await Promise.all(
  ['en', 'bn'].flatMap((language) =>
    ['homeScreen', 'authOnboardingStack'].map((name) =>
      loadTypeScript(`${folder}/${language}/${name}.ts`),
    ),
  ),
)
const { formatDigits } = await loadTypeScript(`${folder}/numbers.ts`)

/** All texts of a translation table, sorted by key: a text has the same index in each language. */
const textsIn = (table) =>
  typeof table === 'string'
    ? [table]
    : Object.keys(table)
        .sort()
        .flatMap((key) => textsIn(table[key]))

/** For each English text without placeholders, its Bengali translations: there can be several. */
const translations = new Map()
const templates = []
for (const i of [0, 1]) {
  const bengali = textsIn(tables[i + 2])
  for (const [index, english] of textsIn(tables[i]).entries()) {
    if (english.includes('{{')) templates.push([english, bengali[index]])
    else translations.set(english, [...(translations.get(english) ?? []), bengali[index]])
  }
}

const escapeRegExp = (text) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')

function fillTemplate([english, bengali], name) {
  const names = Array.from(english.matchAll(/{{(\w+)}}/g), ([, value]) => value)
  const pattern = escapeRegExp(english).replace(/\\{\\{\w+\\}\\}/g, '(.+)')
  const match = new RegExp(`^${pattern}$`, 's').exec(name)
  // Skips texts that consist only of a placeholder, such as "{{name}}": they match any name.
  if (!match || match.includes(name, 1)) return []
  const filledValue = (value) => match[names.indexOf(value) + 1]
  return [bengali.replace(/{{(\w+)}}/g, (_, value) => toBengali(filledValue(value))[0])]
}

/** Translates the label of a field together with its value, such as "Blood Group: AB+". */
function fieldInBengali(name) {
  const colon = name.indexOf(': ')
  if (colon < 0) return []
  return toBengali(name.slice(0, colon)).flatMap((field) =>
    toBengali(name.slice(colon + 2)).map((value) => `${field}: ${value}`),
  )
}

/** All names that a view with this English name may have in Bengali. */
function toBengali(name) {
  if (translations.has(name)) return translations.get(name)
  const names = [...templates.flatMap((pair) => fillTemplate(pair, name)), ...fieldInBengali(name)]
  return names.length > 0 ? names : [formatDigits(name, 'bn')]
}

const interfaceTextPattern = new RegExp(
  `^(${tables
    .flatMap(textsIn)
    .map((text) => escapeRegExp(text).replace(/\\{\\{\w+\\}\\}/g, '[^ ]+'))
    .join('|')})$`,
)
/** Whether a text is from the translation tables, rather than written by a person. */
export const isInterfaceText = (text) => interfaceTextPattern.test(text)

/**
 * The pattern for a view's name in this language. That of "Messages…" matches all names that start
 * with "Messages".
 */
export function namePattern(language, name) {
  const start = name.replace(/…$/, '')
  const names = language === 'bn' ? [start, ...toBengali(start)] : [start]
  return new RegExp(`^(${names.map(escapeRegExp).join('|')})${start === name ? '$' : ''}`)
}
