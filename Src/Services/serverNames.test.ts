import type { AnyRecord } from '@/Core/records'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { AROUND_POSTS } from './testing/names/aroundPosts'
import { PEOPLE } from './testing/names/people'
import { POSTS } from './testing/names/posts'
import { REPLIES } from './testing/names/replies'

/** Copies the record with `value` set at this path. */
function withValue(record: unknown, [step, ...rest]: string[], value: unknown): unknown {
  if (step === undefined) return value
  const inner = withValue((record as AnyRecord | undefined)?.[step], rest, value)
  return Object.assign(/^\d$/.test(step) ? [] : {}, record, { [step]: inner })
}

const stepsTo = (name: string) => name.split('.').filter(Boolean)

beforeAll(() => {
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'me' } }))
})

it.each([POSTS, AROUND_POSTS, PEOPLE, REPLIES].flatMap((table) => Object.entries(table)))(
  'reads the same under all names: %s',
  async (_, [read, fixedFields, values]) => {
    const fields = Object.entries(values).map(([names, forms]) => ({
      names: names.split(' '),
      forms,
    }))
    /**
     * Reads the record with all fields under their first names. Only `changedField` differs: it is
     * sent under `name` with the value `form`, or left out if there is no `name`.
     */
    const readAs = async (changedField?: object, name?: string, form?: unknown) =>
      read(
        fields.reduce((record, field) => {
          const [at, value] =
            field === changedField ? [name, form] : [field.names[0], field.forms[0]]
          return at === undefined ? record : (withValue(record, stepsTo(at), value) as AnyRecord)
        }, fixedFields),
      )
    const expected = await readAs()
    for (const field of fields) {
      // Without the field the result must differ: otherwise nothing reads it and the check proves
      // nothing.
      expect(await readAs(field).catch(() => undefined)).not.toEqual(expected)
      for (const name of field.names) {
        for (const form of field.forms) {
          const variant = { name, form }
          expect({ sent: variant, found: await readAs(field, name, form) }).toEqual({
            sent: variant,
            found: expected,
          })
        }
      }
    }
  },
)
