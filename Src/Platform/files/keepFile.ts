import { File } from 'expo-file-system'
import { newCopy } from './files'

/** Moves a file made by a package, such as a photo, to the cached copies: old ones get deleted. */
export async function keepFile(address: string, name?: string): Promise<string> {
  const file = new File(address)
  const copy = newCopy(name ?? file.name)
  await file.move(copy)
  return copy.uri
}
