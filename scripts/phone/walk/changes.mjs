// Movements of the app run on a second thread, which the walked phone does not have. Their package also
// knows how to do without, as in a browser, but asks only once, when it is built.

const CHANGES = [
  // Movements as in a browser, but with places from the screen.
  [/(SHOULD_BE_USE_WEB = )[^;]+;/, '$1true;'],
  [/(function scrollToDefault\()\) \{/, '$1ref, x, y) { return movements.scrollTo(ref(), x, y);'],
  [/(function measureDefault\()\) \{/, '$1ref) { return movements.measure(ref());'],
  [/throw new Error\('\[Reanimated\] `getSettledUpdates`[^;]*;/, 'return [];'],
  // The toolkit's own movements, too.
  [/(function shouldUseNativeDriver\([^{]*\{)/, '$1 return false;'],
  // What goes to the other thread stays as it is.
  [/(function createSerializable\((\w+)[^{]*\{)/, '$1 return $2;'],
]

/** The code of the app, for a phone with one thread. */
export function onOneThread(code) {
  return CHANGES.reduce((before, [from, to]) => {
    if (!from.test(before)) throw new Error(`The app has no ${from} any more.`)
    return before.replace(from, to)
  }, code)
}
