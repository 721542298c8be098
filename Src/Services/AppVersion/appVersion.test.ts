import { isVersionAtLeast } from './appVersion'

it.each([
  ['1.2.10', '1.2.9', true],
  ['1.2', '1.2.0', true],
  ['1.2', '1.2.1', false],
  ['2.0-beta', '2.0', true],
  ['v2.0', '1.0', false],
  ['', '0', true],
  ['', '0.0.1', false],
])('version "%s" is at least "%s": %s', (version, required, expected) => {
  expect(isVersionAtLeast(version, required)).toBe(expected)
})
