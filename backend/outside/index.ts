import type { FastifyRequest } from 'fastify'
import type { ApiServer } from '../frame/apiServer'
import { Refusal } from '../frame/refusal'
import { originOf } from '../frame/urls'
import { findGifs } from './gifs'
import { registerGoogle } from './google'
import { nearestPlace, searchPlaces } from './places'
import { registerPush } from './push'
import { mapTile, type TileStyle } from './tiles'

const queryOf = (request: FastifyRequest) => request.query as Record<string, string | undefined>

const readCount = (text: string | undefined, fallback: number, max: number): number => {
  const number = Math.floor(Number(text ?? fallback))
  return Number.isFinite(number) && number >= 0 ? Math.min(number, max) : fallback
}

function registerTiles(server: ApiServer) {
  const serve = (path: string, style: TileStyle) =>
    server.http.get(`/tiles${path}/:zoom/:column/:row`, async (request, reply) => {
      const { zoom, column, row } = request.params as Record<string, string>
      const [, rowText, doubleSize] = /^(\d+)(@2x)?\.png$/.exec(row ?? '') ?? []
      const numbers = [zoom, column, rowText].map(Number)
      const [z = -1, x = -1, y = -1] = numbers
      const isValid = numbers.every(Number.isInteger) && z >= 0 && z <= 22 && x >= 0 && y >= 0
      if (!isValid || x >= 2 ** z || y >= 2 ** z) throw new Refusal(404, 'There is no such tile.')
      return reply
        .type('image/png')
        .header('cache-control', 'public, max-age=86400')
        .send(mapTile(style, z, x, y, doubleSize !== undefined))
    })
  serve('/light_all', 'light')
  serve('/rastertiles/voyager', 'voyager')
  serve('', 'standard')
}

function registerPlaces(server: ApiServer) {
  server.http.get('/geo/search', async (request) => {
    const { q = '', limit } = queryOf(request)
    return searchPlaces(q, readCount(limit, 10, 50), request.headers['accept-language'])
  })
  server.http.get('/geo/reverse', async (request) => {
    const [lat, lon] = [queryOf(request).lat, queryOf(request).lon].map(Number)
    if (!Number.isFinite(lat) || !Number.isFinite(lon))
      throw new Refusal(400, 'A latitude and a longitude are needed.')
    return nearestPlace(lat as number, lon as number)
  })
}

function registerGifs(server: ApiServer) {
  const listGifs = (request: FastifyRequest, text?: string) => {
    const query = queryOf(request)
    const offset = readCount(query.offset, 0, 5000)
    const gifs = findGifs(text)
    const page = gifs.slice(offset, offset + readCount(query.limit, 25, 50))
    return {
      data: page.map(({ id, title, file }) => {
        const url = `${originOf(request.headers)}/media/gifs/${file}.gif`
        const [large, small] = [{ url }, { url: `${url.slice(0, -4)}-small.gif` }]
        return {
          id,
          title,
          images: {
            fixed_height: large,
            downsized: large,
            fixed_height_small: small,
            downsized_small: small,
          },
        }
      }),
      pagination: { total_count: gifs.length, count: page.length, offset },
    }
  }
  server.http.get('/gifs/v1/gifs/trending', async (request) => listGifs(request))
  server.http.get('/gifs/v1/gifs/search', async (request) => listGifs(request, queryOf(request).q))
}

export function register(server: ApiServer) {
  registerTiles(server)
  registerPlaces(server)
  registerGifs(server)
  registerPush(server)
  registerGoogle(server)
}
