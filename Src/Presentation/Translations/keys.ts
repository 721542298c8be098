import type { TranslateEnglishAuthOnboarding } from './en/authOnboardingStack'
import type * as TranslateEnglishHomeScreen from './en/homeScreen'

/** The English texts define the keys, and the values that each text needs. */
export interface Tables {
  authOnboardingStack: typeof TranslateEnglishAuthOnboarding
  homeScreen: typeof TranslateEnglishHomeScreen
}

export type TranslationNamespace = keyof Tables

/** The same keys with texts of another language. */
export type Translation<Table> = {
  readonly [Name in keyof Table]: Table[Name] extends string ? string : Translation<Table[Name]>
}

/** All keys except "…_plural": `t` itself picks the plural text, by the value `count`. */
type Key<Table> = {
  [Name in keyof Table & string]: Table[Name] extends string
    ? Name extends `${string}_plural`
      ? never
      : Name
    : `${Name}.${Key<Table[Name]>}`
}[keyof Table & string]

type TextAt<Table, Path> = Path extends `${infer Name}.${infer Rest}`
  ? Name extends keyof Table
    ? TextAt<Table[Name], Rest>
    : never
  : Path extends keyof Table
    ? Table[Path]
    : never

type Placeholder<Text> = Text extends `${string}{{${infer Name}}}${infer Rest}`
  ? Name | Placeholder<Rest>
  : never

export type TextKey<N extends TranslationNamespace> = Key<Tables[N]>

/** Returns the text of a key and inserts the values, unformatted, into its placeholders. */
export type TranslateFunction<N extends TranslationNamespace> = <K extends TextKey<N>>(
  key: K,
  ...values: [Placeholder<TextAt<Tables[N], K>>] extends [never]
    ? []
    : [Record<Placeholder<TextAt<Tables[N], K>>, string | number>]
) => string
