/*
 * Registers the HTTP routes that stand in for outside services: map tiles, place search, GIFs,
 * push messages and Google sign-in. The handlers here turn text from the URL into checked numbers
 * and leave the real work to the neighbouring modules. Push and sign-in register their own routes
 * and also put functions into `server.services`.
 */
import type { FastifyRequest } from 'fastify'
import type { ApiServer } from '../frame/apiServer'
import { HttpError } from '../frame/httpError'
import { originOf } from '../frame/urls'
import { findGifs } from './gifs'
import { registerGoogleSignIn } from './google'
import { findNearestPlace, searchPlaces } from './places'
import { registerPushService } from './push'
import { getMapTile, type TileStyle } from './tiles'

const queryOf = (request: FastifyRequest) => request.query as Record<string, string | undefined>

/**
 * Reads a whole number from 0 to `max`. With a fallback of 25 and a maximum of 50, "7.9" gives 7
 * and "80" gives 50, while "abc", "-1" or a missing value give 25.
 */
const readCount = (text: string | undefined, fallback: number, max: number): number => {
  const number = Math.floor(Number(text ?? fallback))
  return Number.isFinite(number) && number >= 0 ? Math.min(number, max) : fallback
}

function registerTileRoutes(server: ApiServer) {
  const serveTiles = (path: string, style: TileStyle) =>
    server.http.get(`/tiles${path}/:zoom/:column/:row`, async (request, reply) => {
      const { zoom, column, row } = request.params as Record<string, string>
      const [, rowText, doubleSize] = /^(\d+)(@2x)?\.png$/.exec(row ?? '') ?? []
      const numbers = [zoom, column, rowText].map(Number)
      const [z = -1, x = -1, y = -1] = numbers
      const isValid = numbers.every(Number.isInteger) && z >= 0 && z <= 22 && x >= 0 && y >= 0
      // Zoom level z has 2 ** z columns and rows, so at zoom 3 both run from 0 to 7.
      if (!isValid || x >= 2 ** z || y >= 2 ** z) throw new HttpError(404, 'There is no such tile.')
      return reply
        .type('image/png')
        .header('cache-control', 'public, max-age=86400')
        .send(getMapTile(style, z, x, y, doubleSize !== undefined))
    })
  serveTiles('/light_all', 'light')
  serveTiles('/rastertiles/voyager', 'voyager')
  // The standard style has no path of its own: `/tiles/3/5/2.png`.
  serveTiles('', 'standard')
}

function registerPlaceRoutes(server: ApiServer) {
  server.http.get('/geo/search', async (request) => {
    const { q = '', limit } = queryOf(request)
    return searchPlaces(q, readCount(limit, 10, 50), request.headers['accept-language'])
  })
  server.http.get('/geo/reverse', async (request) => {
    // A missing parameter becomes NaN here and is answered with 400.
    const [lat, lon] = [queryOf(request).lat, queryOf(request).lon].map(Number)
    if (!Number.isFinite(lat) || !Number.isFinite(lon))
      throw new HttpError(400, 'A latitude and a longitude are needed.')
    return findNearestPlace(lat as number, lon as number)
  })
}

function registerGifRoutes(server: ApiServer) {
  /** 25 GIFs, or as many as `limit` says, but no more than 50. */
  const listGifs = (request: FastifyRequest, text?: string) => {
    const query = queryOf(request)
    const offset = readCount(query.offset, 0, 5000)
    const gifs = findGifs(text)
    // An offset past the end gives an empty page, while `total_count` still counts all matches.
    const shownGifs = gifs.slice(offset, offset + readCount(query.limit, 25, 50))
    return {
      data: shownGifs.map(({ id, title, file }) => {
        const url = `${originOf(request.headers)}/media/gifs/${file}.gif`
        // Cuts off `.gif`, so `heart.gif` leads to `heart-small.gif`.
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
      pagination: { total_count: gifs.length, count: shownGifs.length, offset },
    }
  }
  server.http.get('/gifs/v1/gifs/trending', async (request) => listGifs(request))
  server.http.get('/gifs/v1/gifs/search', async (request) => listGifs(request, queryOf(request).q))
}

export function register(server: ApiServer) {
  registerTileRoutes(server)
  registerPlaceRoutes(server)
  registerGifRoutes(server)
  registerPushService(server)
  registerGoogleSignIn(server)
}
