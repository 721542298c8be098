import type { Person } from '../state/person'

const kinds = ['status', 'refuse', 'html', 'late', 'lost', 'hold', 'bare'] as const

/** A simulated fault for the calls that match its `path`, `method` and `person`. */
export type Fault = {
  id: number
  path: string
  do: (typeof kinds)[number]
  method?: string
  person?: string
  /** How many calls it affects; 0: all until it is deleted. */
  times: number
  /** How many matching calls to let through first. */
  after: number
  status?: number
  message?: string
  body?: unknown
  delayMs?: number
  hits: number
}

/** A "*" in the pattern matches one segment, or everything below when it comes last. */
function matchesPath(pattern: string, path: string) {
  const escaped = pattern.split('*').map((text) => text.replace(/[.+?^${}()|[\]\\]/g, '\\$&'))
  const source = escaped.join('[^/]+').replace(/\[\^\/\]\+$/, '.*')
  return new RegExp(`^${source}$`).test(path)
}

export class Faults {
  private list: Fault[] = []
  private skippedCounts = new Map<Fault, number>()
  private lastId = 0

  all() {
    return this.list
  }

  clear() {
    this.list = []
    this.skippedCounts.clear()
  }

  add(fields: Partial<Fault>): Fault | undefined {
    const { path, do: kind } = fields
    if (typeof path !== 'string' || !kind || !kinds.includes(kind)) return undefined
    this.lastId += 1
    const fault = { times: 1, after: 0, ...fields, path, do: kind, id: this.lastId, hits: 0 }
    this.list.push(fault)
    return fault
  }

  /** Returns the fault to simulate for this call, if any, and counts the hit. */
  triggerFault(method: string, path: string, person: Person | undefined): Fault | undefined {
    for (const fault of this.list) {
      const matches =
        (fault.times === 0 || fault.hits < fault.times) &&
        (!fault.method || fault.method.toUpperCase() === method) &&
        (!fault.person || [person?.user_id, String(person?.id)].includes(String(fault.person))) &&
        matchesPath(fault.path, path)
      if (!matches) continue
      const skipped = this.skippedCounts.get(fault) ?? 0
      if (skipped < fault.after) {
        this.skippedCounts.set(fault, skipped + 1)
        continue
      }
      fault.hits += 1
      return fault
    }
    return undefined
  }
}
