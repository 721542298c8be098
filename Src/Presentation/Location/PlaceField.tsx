import { Field, type FieldProps } from '@/Presentation/Components/Form/Field'
import { LocationPicker } from './LocationPicker'
import { type PlaceValue, placeAt, typedPlace } from './placeValue'

interface PlaceFieldProps extends FieldProps {
  /** The form itself will do. */
  value: PlaceValue
  placeholder?: string
  /** Fills the empty field with where the phone is. */
  autoLocate?: boolean
  /** What changes in the form. */
  onChange(place: PlaceValue): void
}

/** Where something is: typed, chosen from places of that name, on a map, or where the phone is. */
export function PlaceField(props: PlaceFieldProps) {
  const { value, placeholder, autoLocate = false, onChange, hint, ...field } = props
  return (
    <Field {...field}>
      <LocationPicker
        label={field.label}
        value={value.location ?? ''}
        latitude={value.latitude}
        longitude={value.longitude}
        placeholder={placeholder}
        hasError={Boolean(field.error)}
        hint={hint}
        autoLocateOnMount={autoLocate}
        onType={(text) => onChange(typedPlace(text, value))}
        onLocationSelect={(lat, lng, address) => onChange(placeAt(lat, lng, address))}
      />
    </Field>
  )
}
