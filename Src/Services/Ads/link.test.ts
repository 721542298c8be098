import { isValidLink, normalizeLink } from './link'

test.each([
  ['tarnivel.example/shop?a=1', 'https://tarnivel.example/shop?a=1', true],
  ['HTTP://tarnivel.example', 'HTTP://tarnivel.example', true],
  ['দোকান.বাংলা', 'https://দোকান.বাংলা', true],
  ['tel:+880 1700-000101', 'tel:+880 1700-000101', true],
  ['০১৭০০ ০০০১০১', 'tel:01700000101', true],
  ['nabila@tarnivel.example', 'mailto:nabila@tarnivel.example', true],
  ['mailto:nobody', 'mailto:nobody', false],
  ['hello world', 'https://hello world', false],
  ['shop', 'https://shop', false],
  ['https://', 'https://', false],
  ['javascript:alert(1)', 'https://javascript:alert(1)', false],
  ['  ', '', false],
])('"%s" leads to %s, which is a link: %s', (input, url, isReal) => {
  expect(normalizeLink(input)).toBe(url)
  expect(isValidLink(url)).toBe(isReal)
})
