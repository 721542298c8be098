import type { ServerState } from '../state/serverState'
import type { Fields } from './forms'
import { HttpError } from './httpError'
import type { Id, Records } from './records'

/** How one kind of record is edited under /control/records, which simulates the service's staff. */
type EditableRecords<T extends { id: Id }> = {
  records: (state: ServerState) => Records<T>
  /** Converts the sent fields to those of the record, if the two differ. */
  toRecordFields?: (fields: Fields) => Fields
  /** Side effects of an edit: payments, notifications. `before`: the record before the edit. */
  onChange?: (state: ServerState, record: T, before: T, sentFields: Fields) => void
  serialize: (state: ServerState, record: T) => unknown
}

type EditRecord = (state: ServerState, id: string, fields: Fields) => unknown

export class Staff {
  private readonly editorsByKind = new Map<string, EditRecord>()

  /** Makes records of this kind editable under /control/records/{kind}/{id}. */
  makeEditable<T extends { id: Id }>(kind: string, options: EditableRecords<T>) {
    this.editorsByKind.set(kind, (state, id, sentFields) => {
      const records = options.records(state)
      const record = id === 'last' ? records.last() : records.find(id)
      if (!record) throw new HttpError(404, `There is no such ${kind}.`)
      const before = { ...record }
      const { id: _id, ...fields } = options.toRecordFields?.(sentFields) ?? sentFields
      Object.assign(record, fields)
      options.onChange?.(state, record, before, sentFields)
      return options.serialize(state, record)
    })
  }

  /** Like `makeEditable`, for data that is not stored in `Records`, such as the settings. */
  onEdit(kind: string, edit: EditRecord) {
    this.editorsByKind.set(kind, edit)
  }

  edit(kind: string, ...args: Parameters<EditRecord>) {
    const edit = this.editorsByKind.get(kind)
    if (!edit) throw new HttpError(404, `There are no records of the kind "${kind}".`)
    return edit(...args)
  }
}
