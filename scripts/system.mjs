// What differs between one person's machine and another's: where programs lie and how they end.
// Node's own modules only: nothing is installed yet.
import { spawnSync } from 'node:child_process'
import { existsSync, realpathSync } from 'node:fs'
import path from 'node:path'

const isWindows = process.platform === 'win32'

/** The file of a program that a shell would find. */
export const onPath = (name) =>
  (process.env.PATH ?? '')
    .split(path.delimiter)
    .filter(Boolean)
    .map((folder) => path.join(folder, isWindows ? `${name}.exe` : name))
    .find((file) => existsSync(file))

/** npm's own file. Node runs it everywhere; what is called "npm" on Windows needs a shell. */
export function npmFile() {
  const besideNode = path.dirname(process.execPath)
  const onThePath = onPath('npm')
  return [
    process.env.npm_execpath,
    path.join(besideNode, 'node_modules/npm/bin/npm-cli.js'),
    path.join(besideNode, '../lib/node_modules/npm/bin/npm-cli.js'),
    onThePath && realpathSync(onThePath),
  ].find((file) => file?.endsWith('npm-cli.js') && existsSync(file))
}

/**
 * Started with `ownGroup`, a program ends together with whatever it has started. It cannot ask
 * anything then: only the terminal's own group may read there.
 */
export const ownGroup = { detached: !isWindows }

/** Ends a program that was started in this way, at once with the signal SIGKILL. */
export function endGroup(child, signal) {
  if (isWindows) {
    spawnSync('taskkill', ['/pid', String(child.pid), '/t', '/f'], { stdio: 'ignore' })
    return
  }
  try {
    process.kill(-child.pid, signal)
  } catch {
    // It has just ended by itself.
  }
}

const compilers = { darwin: 'osx-bin/hermesc', win32: 'win64-bin/hermesc.exe' }

/** The compiler of the phone's engine, unless there is none for this processor. */
export const phoneCompiler = () =>
  process.platform === 'linux' && process.arch !== 'x64'
    ? undefined
    : path.join(
        'node_modules/hermes-compiler/hermesc',
        compilers[process.platform] ?? 'linux64-bin/hermesc',
      )

/** Java itself: the script that Android projects start it with needs a shell on Windows. */
export const javaFile = () =>
  process.env.JAVA_HOME
    ? path.join(process.env.JAVA_HOME, 'bin', isWindows ? 'java.exe' : 'java')
    : onPath('java')

/** Whether a process still runs. */
export function isRunning(pid) {
  try {
    return process.kill(pid, 0)
  } catch ({ code }) {
    return code === 'EPERM'
  }
}

/** How to give a command another port. */
export const portHint = (port, command) =>
  isWindows ? `set the variable PORT to ${port}` : `PORT=${port} ${command}`
