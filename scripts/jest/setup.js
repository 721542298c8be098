require('./settings')

// The browser that Jest simulates lacks some APIs of real ones.
Object.defineProperty(globalThis, 'crypto', { value: require('node:crypto').webcrypto })
Object.assign(globalThis, {
  fetch: () => Promise.reject(new Error('Unit tests have no network.')),
  TextEncoder: globalThis.TextEncoder ?? require('node:util').TextEncoder,
  TextDecoder: globalThis.TextDecoder ?? require('node:util').TextDecoder,
  // Without this, Expo defines a getter here that throws when a test loads Expo a second time.
  __fbBatchedBridgeConfig: undefined,
})

// Does nothing: the test page has no layout, so no size ever changes.
global.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
}

// Animations read the "reduced motion" setting through `matchMedia`.
if (typeof window !== 'undefined') {
  window.matchMedia ??= () => ({ matches: false, addEventListener() {}, removeEventListener() {} })
}
