require('./settings')

// The test's browser lacks parts of what every real one has.
Object.defineProperty(globalThis, 'crypto', { value: require('node:crypto').webcrypto })
Object.assign(globalThis, {
  fetch: () => Promise.reject(new Error('Unit tests have no network.')),
  TextEncoder: globalThis.TextEncoder ?? require('node:util').TextEncoder,
  TextDecoder: globalThis.TextDecoder ?? require('node:util').TextDecoder,
  // Expo warns here of a wrong import, and trips over that itself when a test loads it anew.
  __fbBatchedBridgeConfig: undefined,
})

// The test page has no layout and therefore nothing to tell about sizes.
global.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
}

// Animated views ask whether the person wants less motion.
if (typeof window !== 'undefined') {
  window.matchMedia ??= () => ({ matches: false, addEventListener() {}, removeEventListener() {} })
}
