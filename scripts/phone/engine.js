// What the phone's engine has of the language. The one here has more, which the app must not find.

/**
 * Classes and what they hold, but for those that others need whole: errors, which tests ask for more, and
 * the buffers that Node lends to tests from its own world.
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

/** Writes `engine.txt` where the phone's engine runs it, as in the console of a phone's debugger. */
const describe = (names) =>
  classesIn(names)
    .map(({ name, parts }) => [name, ...parts.map(({ called }) => called)].join(' '))
    .join('\n')

/** Takes from the classes of these names what the text of `engine.txt` does not have. */
const keepOnly = (text, names) => {
  const known = new Set(text.split(/\s/))
  for (const { name, parts } of classesIn(names)) {
    if (!known.has(name)) delete globalThis[name]
    for (const { holder, part, called } of parts) if (!known.has(called)) delete holder[part]
  }
}

module.exports = { describe, keepOnly }
