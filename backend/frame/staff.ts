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
  onChange?: (world: World, record: T, before: T, sent: Fields) => void
  serialize: (world: World, record: T) => unknown
}

type EditRecord = (world: World, id: string, fields: Fields) => unknown

export class Staff {
  private readonly kinds = new Map<string, EditRecord>()

  /** Makes records of this kind editable under /control/records/{kind}/{id}. */
  makeEditable<T extends { id: Id }>(kind: string, options: StaffRecords<T>) {
    this.kinds.set(kind, (world, id, sent) => {
      const records = options.records(world)
      const record = id === 'last' ? records.last() : records.find(id)
      if (!record) throw new Refusal(404, `There is no such ${kind}.`)
      const before = { ...record }
      const { id: _id, ...fields } = options.read?.(sent) ?? sent
      Object.assign(record, fields)
      options.onChange?.(world, record, before, sent)
      return options.serialize(world, record)
    })
  }

  /** Like `makeEditable`, for data that is not stored in `Records`, such as the settings. */
  onEdit(kind: string, edit: EditRecord) {
    this.kinds.set(kind, edit)
  }

  edit(kind: string, ...args: Parameters<EditRecord>) {
    const edit = this.kinds.get(kind)
    if (!edit) throw new Refusal(404, `There are no records of the kind "${kind}".`)
    return edit(...args)
  }
}
