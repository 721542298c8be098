import { useState } from 'react'
import { hideKeyboard } from '@/Platform/touch/keyboard'
import { useTranslation } from '@/Presentation/Translations/translator'
import { ChoiceSheet } from './ChoiceSheet'
import { Field, type FieldProps } from './Field'
import { PickBox } from './PickBox'

interface ChoiceFieldProps<T extends string> extends FieldProps {
  options: readonly T[]
  labelOf(option: T): string
  value?: T | ''
  placeholder?: string
  onChoose(option: NoInfer<T>): void
}

/** A form field that opens a sheet with its options. */
export function ChoiceField<T extends string>(props: ChoiceFieldProps<T>) {
  const { options, labelOf, value = '', placeholder, onChoose, ...field } = props
  const { label, error } = field
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  return (
    <Field {...field}>
      <PickBox
        label={label}
        text={value && labelOf(value)}
        placeholder={placeholder ?? t('shared.choose')}
        icon={isOpen ? 'chevron-up' : 'chevron-down'}
        hasError={Boolean(error)}
        isOpen={isOpen}
        onPress={() => {
          hideKeyboard()
          setOpen(true)
        }}
      />
      <ChoiceSheet
        visible={isOpen}
        onClose={() => setOpen(false)}
        title={placeholder ?? label}
        options={options}
        labelOf={labelOf}
        chosen={value}
        onChoose={onChoose}
      />
    </Field>
  )
}
