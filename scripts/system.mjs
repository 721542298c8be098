// Handles differences between operating systems: where programs are, and how to end them. Imports
// only Node's own modules, as it runs before packages are installed.
import { spawnSync } from 'node:child_process'
import { existsSync, realpathSync } from 'node:fs'
import path from 'node:path'

const isWindows = process.platform === 'win32'

/** Path of a program in the folders of PATH; `undefined` if none of them has it. */
export const findProgram = (name) =>
  (process.env.PATH ?? '')
    .split(path.delimiter)
    .filter(Boolean)
    .map((folder) => path.join(folder, isWindows ? `${name}.exe` : name))
    .find((file) => existsSync(file))

/** Path of npm's script, to be run by Node: the `npm` command would need a shell on Windows. */
export function findNpm() {
  const besideNode = path.dirname(process.execPath)
  const npmOnPath = findProgram('npm')
  return [
    process.env.npm_execpath,
    path.join(besideNode, 'node_modules/npm/bin/npm-cli.js'),
    path.join(besideNode, '../lib/node_modules/npm/bin/npm-cli.js'),
    npmOnPath && realpathSync(npmOnPath),
  ].find((file) => file?.endsWith('npm-cli.js') && existsSync(file))
}

/**
 * Spawn options that let `killGroup` end a program together with its child processes. Not for
 * programs that ask for input in the terminal.
 */
export const processGroup = { detached: !isWindows }

/**
 * Sends a signal to a program started with `processGroup` and its child processes. Kills them on
 * Windows.
 */
export function killGroup(child, signal) {
  if (isWindows) {
    spawnSync('taskkill', ['/pid', String(child.pid), '/t', '/f'], { stdio: 'ignore' })
    return
  }
  try {
    process.kill(-child.pid, signal)
  } catch {
    // The program has already ended.
  }
}

const compilerPaths = { darwin: 'osx-bin/hermesc', win32: 'win64-bin/hermesc.exe' }

/**
 * Path of the compiler for Hermes, the phone's JavaScript engine. `undefined` if this processor has
 * none.
 */
export const phoneCompiler = () =>
  process.platform === 'linux' && process.arch !== 'x64'
    ? undefined
    : path.join(
        'node_modules/hermes-compiler/hermesc',
        compilerPaths[process.platform] ?? 'linux64-bin/hermesc',
      )

/** Path of Java, to run Gradle without its start script, which needs a shell on Windows. */
export const findJava = () =>
  process.env.JAVA_HOME
    ? path.join(process.env.JAVA_HOME, 'bin', isWindows ? 'java.exe' : 'java')
    : findProgram('java')

/** Whether a process still runs, even if it belongs to another user. */
export function isRunning(pid) {
  try {
    return process.kill(pid, 0)
  } catch ({ code }) {
    return code === 'EPERM'
  }
}

/** Text that tells the user how to run a command with another port. */
export const portHint = (port, command) =>
  isWindows ? `set the variable PORT to ${port}` : `PORT=${port} ${command}`
