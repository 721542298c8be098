// Removes the classes and methods that Hermes, the phone's JavaScript engine, does not have: code
// that uses them then fails in tests too.

/**
 * The global classes with their members, except those that must stay complete: error classes, as
 * tests use members that Hermes lacks, and classes that Jest shares with Node itself, such as
 * `Buffer`.
 */
const classesIn = (names) =>
  names
    .filter((name) => /^[A-Z]/.test(name) && !name.endsWith('Error'))
    .filter((name) => globalThis[name] instanceof Object)
    .sort()
    .map((name) => {
      const own = globalThis[name]
      const partsOf = (holder, sign) =>
        Object.getOwnPropertyNames(holder ?? {}).map((part) => ({
          holder,
          part,
          called: name + sign + part,
        }))
      return { name, parts: [...partsOf(own, '.'), ...partsOf(own.prototype, '#')] }
    })

/**
 * Returns the text for `engine.txt` when run in Hermes, for example in the console of a phone's
 * debugger.
 */
const describe = (names) =>
  classesIn(names)
    .map(({ name, parts }) => [name, ...parts.map(({ called }) => called)].join(' '))
    .join('\n')

/** Deletes the classes and members that are missing in `text`, the content of `engine.txt`. */
const keepOnly = (text, names) => {
  const known = new Set(text.split(/\s/))
  for (const { name, parts } of classesIn(names)) {
    if (!known.has(name)) delete globalThis[name]
    for (const { holder, part, called } of parts) if (!known.has(called)) delete holder[part]
  }
}

module.exports = { describe, keepOnly }
