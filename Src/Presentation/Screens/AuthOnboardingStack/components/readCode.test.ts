import { readCode } from './readCode'

test.each([
  ['a digit more', '1234', '123', '1234'],
  ['a digit less', '12', '123', '12'],
  ['a letter', '12x', '12', '12'],
  ['a seventh digit', '1234567', '123456', '123456'],
  ['Bengali digits', '১২৩৪৫৬', '', '123456'],
  ['a code in two halves', '123 456', '', '123456'],
  ['a whole message', 'Valid 5 minutes until 17:30. Your code: 402918', '', '402918'],
  ['a new code behind the old one', '123456402918', '123456', '402918'],
])('%s', (_name, input, previous, code) => {
  expect(readCode(input, previous)).toBe(code)
})
