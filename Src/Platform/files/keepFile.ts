import { File } from 'expo-file-system'
import { newCopy } from './files'

/** Moves what a package left behind to our own copies, which are cleared when they are old. */
export async function keepFile(address: string, name?: string): Promise<string> {
  const file = new File(address)
  const copy = newCopy(name ?? file.name)
  await file.move(copy)
  return copy.uri
}
