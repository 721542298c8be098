import type { PostCategoryMetadata } from '@/Services/Posts/requestDetails'

type Place = Pick<PostCategoryMetadata, 'location' | 'latitude' | 'longitude' | 'pickedPlace'>

/**
 * The coordinates of a picked place hold while the text still begins with it, as when somebody adds
 * a floor. Any other text is another place, and nobody must be sent to the former one.
 */
export const typedPlace = (location: string, { pickedPlace }: Place): Place =>
  pickedPlace && location.startsWith(pickedPlace)
    ? { location }
    : { location, latitude: undefined, longitude: undefined, pickedPlace: undefined }
