// Patches the app's code for scenarios. In an Android build, animations run on the UI thread, which
// the simulated phone does not have: the patches make them run without it, as in a browser.

const PATCHES = [
  // Animations run as in a browser, but measure and scroll views on the simulated screen.
  [/(SHOULD_BE_USE_WEB = )[^;]+;/, '$1true;'],
  [/(function scrollToDefault\()\) \{/, '$1ref, x, y) { return movements.scrollTo(ref(), x, y);'],
  [/(function measureDefault\()\) \{/, '$1ref) { return movements.measure(ref());'],
  [/throw new Error\('\[Reanimated\] `getSettledUpdates`[^;]*;/, 'return [];'],
  // React Native's own animations run without native code too.
  [/(function shouldUseNativeDriver\([^{]*\{)/, '$1 return false;'],
  // Leaves values for animations as they are: only a UI thread would need them converted.
  [/(function createSerializable\((\w+)[^{]*\{)/, '$1 return $2;'],
]

/** Changes the app's code so that it runs on a phone with only one thread. */
export function patchForOneThread(code) {
  return PATCHES.reduce((patched, [from, to]) => {
    if (!from.test(patched)) throw new Error(`The app has no ${from} any more.`)
    return patched.replace(from, to)
  }, code)
}
