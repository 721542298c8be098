import { File } from 'expo-file-system'
import { createCopyFile } from './files'

/** Moves a file made by a package, such as a photo, to the cached copies: old ones get deleted. */
export async function moveToCache(url: string, name?: string): Promise<string> {
  const file = new File(url)
  const copy = createCopyFile(name ?? file.name)
  await file.move(copy)
  return copy.uri
}
