/*
 * Starts the server from command-line options and prints its address once it has started. If the
 * start fails, it prints the error and exits with code 1.
 */
import { parseArgs } from 'node:util'
import { startServer } from './server'

const text = { type: 'string' } as const
const { values } = parseArgs({
  options: { port: text, host: text, app: text, posts: text, chats: text },
})
/**
 * Leaves an omitted count undefined, as `Number(undefined)` would give NaN.
 */
const toCount = (value?: string) => (value === undefined ? undefined : Number(value))

startServer({
  port: Number(values.port ?? 4100),
  host: values.host,
  app: values.app,
  posts: toCount(values.posts),
  chats: toCount(values.chats),
}).then(
  ({ address }) => console.log(address),
  (error) => {
    console.error(error instanceof Error ? error.message : error)
    process.exit(1)
  },
)
