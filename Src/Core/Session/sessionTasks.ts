/** The session that is ending, as the sign-out tasks get it. */
interface EndingSession {
  token: string | null
  user: unknown
}

type Task = (session: EndingSession) => void | Promise<void>

/**
 * When a task runs during a sign-out. "send": first, if the person signs out. "keep": first, if
 * the server ended the session or an interrupted sign-out is finished. "clear": when the stores are
 * cleared. "after": later, in the background.
 */
type Stage = 'send' | 'keep' | 'clear' | 'after'

const tasks: Record<Stage, Task[]> = { send: [], keep: [], clear: [], after: [] }

/** Lets other layers run a task at each sign-out. Returns a function that removes the task. */
export function onSignOut(stage: Stage, task: Task): () => void {
  tasks[stage].push(task)
  return () => {
    tasks[stage] = tasks[stage].filter((other) => other !== task)
  }
}

export async function runSignOutTasks(stage: Stage, session: EndingSession): Promise<void> {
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
