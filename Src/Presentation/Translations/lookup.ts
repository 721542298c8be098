import { inLatinDigits } from '@/Core/digits'
import type { Lookup, TranslationNamespace } from './keys'

type Branch = { readonly [name: string]: string | Branch }

/** Creates the function that looks up the texts of one table. */
export function lookupIn<N extends TranslationNamespace>(table: object): Lookup<N> {
  const textAt = (key: string) => {
    let found: string | Branch | undefined = table as Branch
    for (const name of key.split('.')) found = (found as Branch | undefined)?.[name]
    return found as string | undefined
  }

  return (key: string, values?: Record<string, string | number>) => {
    const isPlural = values?.count !== undefined && inLatinDigits(String(values.count)) !== '1'
    const text = (isPlural && textAt(`${key}_plural`)) || textAt(key) || key
    return values ? text.replace(/{{(\w+)}}/g, (_, name) => String(values[name])) : text
  }
}
