import { useState } from 'react'
import { parseAmount } from '@/Core/digits'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { ChipsField } from '@/Presentation/Components/Form/ChipsField'
import { ChoiceField } from '@/Presentation/Components/Form/ChoiceField'
import { DateField } from '@/Presentation/Components/Form/DateField'
import { MoneyField } from '@/Presentation/Components/Form/MoneyField'
import { NumberField } from '@/Presentation/Components/Form/NumberField'
import { PhoneField } from '@/Presentation/Components/Form/PhoneField'
import { TextField } from '@/Presentation/Components/Form/TextField'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { PlaceField } from '@/Presentation/Location/PlaceField'
import type { PlaceValue } from '@/Presentation/Location/placeValue'

interface DemoForm extends PlaceValue {
  name: string
  phone: string
  bags: string
  price: string
  group?: string
  size?: 'S' | 'M' | 'L'
  end?: Date
  note: string
}

const EMPTY: DemoForm = { name: '', phone: '', bags: '1', price: '', note: '' }

/** The form fields, and a button that marks the required ones that are empty. */
export function FormEntry() {
  const [form, setForm] = useState(EMPTY)
  const edit = (fields: Partial<DemoForm>) => setForm((prev) => ({ ...prev, ...fields }))
  const [sent, setSent] = useState('')
  const submit = useSubmit({
    values: form,
    validate: () => ({
      name: !form.name.trim() && 'Please enter a name.',
      price: !parseAmount(form.price) && 'Please enter a price.',
      group: !form.group && 'Please choose a blood group.',
      end: !form.end && 'Please choose a day.',
    }),
    send: async () => parseAmount(form.price),
    onSuccess: (price) => setSent(`Sent for ${price}`),
    failureTitle: 'Not sent',
  })
  return (
    <>
      <TextField
        label="Name"
        required
        {...submit.field('name')}
        placeholder="As people know you"
        value={form.name}
        onChangeText={(name) => edit({ name })}
      />
      <PhoneField
        label="Phone"
        hint="Only donors see it."
        value={form.phone}
        onChangeText={(phone) => edit({ phone })}
      />
      <NumberField label="Bags" value={form.bags} onChange={(bags) => edit({ bags })} />
      <MoneyField
        label="Price"
        required
        {...submit.field('price')}
        value={form.price}
        onChangeText={(price) => edit({ price })}
      />
      <ChoiceField
        label="Blood group"
        required
        {...submit.field('group')}
        options={['A+', 'B+', 'O+']}
        labelOf={(group) => group}
        value={form.group}
        onChoose={(group) => edit({ group })}
      />
      <ChipsField
        label="Size"
        options={(['S', 'M', 'L'] as const).map((value) => ({ value, text: value }))}
        chosen={form.size}
        onChoose={(size) => edit({ size })}
      />
      <DateField
        label="Until"
        required
        withTime
        {...submit.field('end')}
        value={form.end}
        onChange={(end) => edit({ end })}
      />
      <PlaceField label="Place" value={form} onChange={edit} />
      <TextField label="Note" multiline value={form.note} onChangeText={(note) => edit({ note })} />
      <CommonButton label="Send" loading={submit.busy} onPress={submit.press} />
      <CommonTypography>{sent}</CommonTypography>
    </>
  )
}
