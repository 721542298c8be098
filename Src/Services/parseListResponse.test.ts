import { parseListResponse } from './parseListResponse'

it.each([
  ['a list', [7], [7]],
  ['a page of one', { items: [7], total: 9 }, [7]],
  ['a list without entries', { success: true, message: 'Done', responseObject: null }, []],
  ['the same in the other envelope', { success: true, data: null }, []],
  ['a page without entries', { items: null, total: 0 }, []],
  ['a page that leaves them out', { total: 0 }, []],
  ['the last page that does', { hasMore: false }, []],
  ['a page that lacks its entries', { total: 9, hasMore: true }, undefined],
  ['an error', { message: 'Internal error', responseObject: null }, undefined],
  ['a record', { success: true, id: 7 }, undefined],
  ['a web page', '<html>', undefined],
])('finds in %s what was listed', (_, response, entries) => {
  expect(parseListResponse(response)).toEqual(entries)
})
