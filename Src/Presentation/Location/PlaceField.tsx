import { Field, type FieldProps } from '@/Presentation/Components/Form/Field'
import { LocationPicker } from './LocationPicker'
import { type PlaceValue, placeAt, typedPlace } from './placeValue'

interface PlaceFieldProps extends FieldProps {
  /** Can be the whole form: only the fields of the place are read. */
  value: PlaceValue
  placeholder?: string
  /** Fills an empty field with the phone's location, or with Dhaka if that cannot be found. */
  autoLocate?: boolean
  /** Gets the changed fields, to be merged into the form. */
  onChange(place: PlaceValue): void
}

/** A form field for a place: typed, chosen from suggestions or a map, or where the phone is. */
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
