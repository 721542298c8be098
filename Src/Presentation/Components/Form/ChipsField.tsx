import { type ChipOption, ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
import { Field, type FieldProps } from './Field'

interface ChipsFieldProps<T> extends FieldProps {
  options: readonly ChipOption<T>[]
  chosen?: T
  onChoose(value: NoInfer<T>): void
}

/** A form field that shows its options as chips. */
export function ChipsField<T extends string | number | boolean>(props: ChipsFieldProps<T>) {
  const { options, chosen, onChoose, ...field } = props
  return (
    <Field {...field}>
      <ChoiceChips label={field.label} options={options} chosen={chosen} onChoose={onChoose} />
    </Field>
  )
}
