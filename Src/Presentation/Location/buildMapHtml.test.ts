import { buildLeafletMapHtml } from './buildMapHtml'

jest.mock('./pages/pageCode', () => ({ script: '', style: '' }))

const page = (options: object) =>
  buildLeafletMapHtml({ initialLat: 23.75, initialLng: 90.39, ...options })

test.each([
  [2.5, 2500],
  [0, 1],
  [-3, 1],
  [Number.NaN, null],
  [undefined, null],
])('a radius of %s km gives a circle of %s metres', (radiusKm, metres) => {
  expect(page({ radiusKm })).toContain(`"radiusMeters":${metres},`)
})

test('nothing that enters the page can become code in it', () => {
  const html = page({
    initialLat: '1;alert(1)',
    accentColor: '</script><script>alert(1)</script>',
    fillColor: 'url(//elsewhere)',
    tilesFailing: '<img src=x onerror=alert(1)>',
  })
  expect(html).not.toMatch(/alert\(1\)<\/script>|1;alert|<img|elsewhere/)
})
