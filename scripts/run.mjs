// Runs other programs, and ends them when this process ends. Uses no shell, as paths may contain
// spaces.
import { spawn } from 'node:child_process'
import { readFileSync } from 'node:fs'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { findNpm, isRunning, killGroup, processGroup } from './system.mjs'

export const root = path.dirname(path.dirname(fileURLToPath(import.meta.url)))

// How long programs, such as browsers, may take to shut down before they are killed.
const MAX_SHUTDOWN_MS = 3000

const running = new Set()
let isEnding = false

function signalAll(signal) {
  for (const { child, isOnTerminal, endsBy } of running) {
    if (isOnTerminal) child.kill(signal)
    else killGroup(child, endsBy ?? signal)
  }
}

function shutDown(signal) {
  // The signal can come twice: from the terminal, and forwarded by npm.
  if (isEnding) return
  isEnding = true
  signalAll(signal)
  setTimeout(() => signalAll('SIGKILL'), MAX_SHUTDOWN_MS)
  const exitIfDone = () => running.size === 0 && process.exit(130)
  exitIfDone()
  setInterval(exitIfDone, 20)
}

for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => shutDown(signal))
process.on('exit', () => signalAll('SIGKILL'))

// Ends this process when its parent has ended: npm runs it in a shell, which does not forward
// signals.
const parent = process.ppid
if (process.env.npm_lifecycle_event) {
  setInterval(() => isRunning(parent) || shutDown('SIGTERM'), 500).unref()
}

// On a full disk, prints a short message instead of a stack trace.
process.on('uncaughtException', (error) => {
  const isFull = error?.code === 'ENOSPC'
  console.error(isFull ? `The disk is full (${error.message}). Nothing is lost.` : error)
  process.exit(1)
})

const packages = { biome: '@biomejs/biome', playwright: '@playwright/test', tsc: 'typescript' }

/** Path of the script that a package's command runs. */
function commandFile(name) {
  const folder = path.join(root, 'node_modules', packages[name] ?? name)
  const { bin } = JSON.parse(readFileSync(path.join(folder, 'package.json'), 'utf8'))
  return path.join(folder, typeof bin === 'string' ? bin : bin[name])
}

/**
 * Starts the command of an installed package, or the program at an absolute path, and resolves to
 * its exit status. Output goes to `onOutput`, else to the terminal. `isOnTerminal`: the program can
 * ask for input there. `endsBy`: the signal that ends the program when this process is ended; by
 * default the one that this process got.
 */
export function tryRun(command, args, { onOutput, isOnTerminal, endsBy, env, cwd = root } = {}) {
  const isProgram = path.isAbsolute(command)
  const output = onOutput ? 'pipe' : 'inherit'
  const child = spawn(
    isProgram ? command : process.execPath,
    isProgram ? args : [commandFile(command), ...args],
    {
      cwd,
      env: { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', ...env },
      stdio: [isOnTerminal ? 'inherit' : 'ignore', output, output],
      ...(isOnTerminal ? {} : processGroup),
    },
  )
  const entry = { child, isOnTerminal, endsBy }
  running.add(entry)
  if (onOutput) for (const stream of [child.stdout, child.stderr]) stream.on('data', onOutput)
  return new Promise((resolve) => {
    const onEnd = (status) => {
      running.delete(entry)
      // While shutting down, never resolve: the caller would start its next step.
      if (!isEnding) resolve(status)
    }
    child.on('error', (error) => {
      console.error(`${command} does not start: ${error.message}`)
      onEnd(1)
    })
    child.on('close', (status) => onEnd(status ?? 1))
  })
}

/** Like `tryRun`, but exits this process if the program fails. */
export async function run(command, args, options) {
  const status = await tryRun(command, args, options)
  if (status !== 0) process.exit(status)
  return true
}

export async function runNpm(args, options) {
  const file = findNpm()
  if (!file) {
    console.error('npm is missing. It comes with Node from https://nodejs.org')
    process.exit(1)
  }
  // On other signals, npm finishes a running installation first, which takes minutes.
  return tryRun(process.execPath, [file, ...args], { ...options, endsBy: 'SIGKILL' })
}
