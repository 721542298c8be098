import { type CSSProperties, useState } from 'react'
import { usePlatformTheme } from '../look/look'
import { DialogButton, DialogFrame } from './DialogFrame.web'
import { formatInputValue, parseInputValue } from './dateField'
import type { DateOptions } from './datePicker.types'

interface DateDialogProps {
  options: DateOptions
  onAnswer(date: Date | null): void
}

export function DateDialog({ options, onAnswer }: DateDialogProps) {
  const { mode, value, min, max, title } = options
  const { dark, colours, fonts, words } = usePlatformTheme()
  const [text, setText] = useState(() => formatInputValue(value, mode))
  const date = parseInputValue(text, options)
  const cancel = () => onAnswer(null)
  return (
    <DialogFrame
      role="dialog"
      title={title}
      onBack={cancel}
      buttons={
        <>
          <DialogButton text={words.cancel} style="cancel" onPress={cancel} />
          <DialogButton text={words.confirm} disabled={!date} onPress={() => onAnswer(date)} />
        </>
      }
    >
      <input
        type={mode}
        aria-label={title}
        value={text}
        min={mode === 'date' && min ? formatInputValue(min, mode) : undefined}
        max={mode === 'date' && max ? formatInputValue(max, mode) : undefined}
        onChange={(event) => setText(event.currentTarget.value)}
        onKeyDown={(event) => {
          if (event.key === 'Enter' && date) onAnswer(date)
        }}
        style={{
          ...fieldStyle,
          color: colours.text,
          borderColor: date ? colours.line : colours.danger,
          fontFamily: fonts.regular?.fontFamily ?? 'inherit',
          colorScheme: dark ? 'dark' : 'light',
        }}
      />
    </DialogFrame>
  )
}

const fieldStyle: CSSProperties = {
  boxSizing: 'border-box',
  width: '100%',
  height: 52,
  marginTop: 8,
  padding: '0 14px',
  border: '1.5px solid',
  borderRadius: 14,
  background: 'transparent',
  fontSize: 17,
  outline: 'none',
}
