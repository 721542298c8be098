/**
 * What the layers above want done when a person signs out. Core runs these tasks without knowing
 * who registered them.
 */
interface LeavingSession {
  token: string | null
  user: unknown
}

type Task = (session: LeavingSession) => void | Promise<void>

/**
 * "send": before anything is cleared, when the person asked for it; "keep": instead, when the server has
 * ended their session; "clear": at once, with the stores; "after": in the background.
 */
type Stage = 'send' | 'keep' | 'clear' | 'after'

const tasks: Record<Stage, Task[]> = { send: [], keep: [], clear: [], after: [] }

/** Until the answer is called, for what is on the screen. */
export function onSignOut(stage: Stage, task: Task): () => void {
  tasks[stage].push(task)
  return () => {
    tasks[stage] = tasks[stage].filter((other) => other !== task)
  }
}

export async function runSignOutTasks(stage: Stage, session: LeavingSession): Promise<void> {
  await Promise.all(
    tasks[stage].map(async (task) => {
      try {
        await task(session)
      } catch (error) {
        console.warn(`Sign-out task (${stage}) error:`, error)
      }
    }),
  )
}
