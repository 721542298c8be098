import { toLatinDigits } from '@/Core/digits'
import type { TranslateFunction, TranslationNamespace } from './keys'

type Branch = { readonly [name: string]: string | Branch }

/** Creates the function that looks up the texts of one table. */
export function createTranslateFunction<N extends TranslationNamespace>(
  table: object,
): TranslateFunction<N> {
  const findText = (key: string) => {
    let node: string | Branch | undefined = table as Branch
    for (const name of key.split('.')) node = (node as Branch | undefined)?.[name]
    return node as string | undefined
  }

  return (key: string, values?: Record<string, string | number>) => {
    const isPlural = values?.count !== undefined && toLatinDigits(String(values.count)) !== '1'
    const text = (isPlural && findText(`${key}_plural`)) || findText(key) || key
    return values ? text.replace(/{{(\w+)}}/g, (_, name) => String(values[name])) : text
  }
}
