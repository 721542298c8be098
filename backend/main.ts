import { parseArgs } from 'node:util'
import { startServer } from './server'

const text = { type: 'string' } as const
const { values } = parseArgs({ options: { port: text, host: text, app: text, posts: text } })

startServer({
  port: Number(values.port ?? 4100),
  host: values.host,
  app: values.app,
  posts: values.posts === undefined ? undefined : Number(values.posts),
}).then(
  ({ address }) => console.log(address),
  (error) => {
    console.error(error instanceof Error ? error.message : error)
    process.exit(1)
  },
)
