import { execFileSync } from 'node:child_process'
import path from 'node:path'
import { buildSync } from 'esbuild'
import { root } from '../../run.mjs'

/**
 * Measures how fast the app decrypts a response of the server. Runs without a JIT compiler, as on a
 * phone.
 */
export default function measureDecryption() {
  const outfile = path.join(root, 'dist/sealedReply.cjs')
  buildSync({
    entryPoints: [path.join(root, 'scripts/bench/sealedReply.ts')],
    outfile,
    bundle: true,
    platform: 'node',
    alias: { 'expo-crypto': path.join(root, 'scripts/bench/digest.ts') },
  })
  const args = ['--jitless', `--env-file=${path.join(root, '.env.local')}`, outfile]
  const ms = Number(execFileSync(process.execPath, args, { encoding: 'utf8' }))
  return { sealedReplyMs: Math.round(ms) }
}
