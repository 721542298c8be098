// Removes the classes and methods that Hermes, the phone's JavaScript engine, does not have: code
// that uses them then fails in tests too.

/**
 * The global classes with their members, except those that must stay complete: error classes, as
 * tests use members that Hermes lacks, and classes that Jest shares with Node itself, such as
 * `Buffer`. `called`: a member's name in `engine.txt`, such as `Array#at`.
 */
const findClasses = (names) =>
  names
    .filter((name) => /^[A-Z]/.test(name) && !name.endsWith('Error'))
    .filter((name) => globalThis[name] instanceof Object)
    .sort()
    .map((name) => {
      const globalClass = globalThis[name]
      const membersOf = (holder, separator) =>
        Object.getOwnPropertyNames(holder ?? {}).map((part) => ({
          holder,
          part,
          called: name + separator + part,
        }))
      return {
        name,
        parts: [...membersOf(globalClass, '.'), ...membersOf(globalClass.prototype, '#')],
      }
    })

/**
 * Returns the text for `engine.txt` when run in Hermes, for example in the console of a phone's
 * debugger.
 */
const describe = (names) =>
  findClasses(names)
    .map(({ name, parts }) => [name, ...parts.map(({ called }) => called)].join(' '))
    .join('\n')

/** Deletes the classes and members that are missing in `text`, the content of `engine.txt`. */
const removeUnsupported = (text, names) => {
  const supported = new Set(text.split(/\s/))
  for (const { name, parts } of findClasses(names)) {
    if (!supported.has(name)) delete globalThis[name]
    for (const { holder, part, called } of parts) if (!supported.has(called)) delete holder[part]
  }
}

module.exports = { describe, removeUnsupported }
