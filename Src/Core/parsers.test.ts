import { parseName } from './parsers'

it('cuts names that are slow to render, and keeps all combining marks of Bengali ones', () => {
  expect(parseName(`N${'\u0301'.repeat(50_000)}abila`)).toHaveLength(14)
  expect(parseName('  নাবিলা ক্ষ্মৌঁ করিম ')).toBe('নাবিলা ক্ষ্মৌঁ করিম')
  expect(parseName('a'.repeat(50_000))?.length).toBeLessThan(110)
})
