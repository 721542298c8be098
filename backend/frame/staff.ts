import type { World } from '../world/world'
import type { Fields } from './forms'
import type { Id, Records } from './records'
import { Refusal } from './refusal'

/** How one kind of record is edited under /control/records, which simulates the service's staff. */
type StaffRecords<T extends { id: Id }> = {
  records: (world: World) => Records<T>
  /** Converts the sent fields to those of the record, if the two differ. */
  read?: (fields: Fields) => Fields
  /** Side effects of an edit: payments, notifications. `before`: the record before the edit. */
  changed?: (world: World, record: T, before: T, sent: Fields) => void
  show: (world: World, record: T) => unknown
}

type Change = (world: World, id: string, fields: Fields) => unknown

export class Staff {
  private readonly kinds = new Map<string, Change>()

  /** Makes records of this kind editable under /control/records/{kind}/{id}. */
  manage<T extends { id: Id }>(kind: string, how: StaffRecords<T>) {
    this.kinds.set(kind, (world, id, sent) => {
      const records = how.records(world)
      const record = id === 'last' ? records.last() : records.find(id)
      if (!record) throw new Refusal(404, `There is no such ${kind}.`)
      const before = { ...record }
      const { id: _id, ...fields } = how.read?.(sent) ?? sent
      Object.assign(record, fields)
      how.changed?.(world, record, before, sent)
      return how.show(world, record)
    })
  }

  /** Like `manage`, for data that is not stored in `Records`, such as the settings. */
  manageBy(kind: string, change: Change) {
    this.kinds.set(kind, change)
  }

  change(kind: string, ...rest: Parameters<Change>) {
    const change = this.kinds.get(kind)
    if (!change) throw new Refusal(404, `There are no records of the kind "${kind}".`)
    return change(...rest)
  }
}
