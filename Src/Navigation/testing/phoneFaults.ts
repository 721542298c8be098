import { readFileSync } from 'node:fs'
import path from 'node:path'
import { StyleSheet } from 'react-native'
import type { ReactTestRendererJSON, ReactTestRendererNode } from 'react-test-renderer'

const knownStyles: Record<string, unknown> = jest.requireActual(
  'react-native/Libraries/Components/View/ReactNativeStyleAttributes',
).default

const root = path.join(__dirname, '../../..')
const builtInFonts = new Set(
  [...readFileSync(path.join(root, 'app.json'), 'utf8').matchAll(/"fontFamily": "(.+?)"/g)].map(
    ([, name]) => name,
  ),
)

const allowedWords: Record<string, RegExp> = {
  position: /^(absolute|relative|static)$/,
  display: /^(none|flex|contents)$/,
  overflow: /^(visible|hidden|scroll)$/,
}
const LENGTH =
  /^(width|height|(min|max)(Width|Height)|top|left|right|bottom|start|end|inset\w*|margin\w*|padding\w*|flexBasis|(row|column)?[gG]ap|border\w*Radius)$/
const NUMBER =
  /^(fontSize|lineHeight|letterSpacing|opacity|zIndex|elevation|flex(Grow|Shrink)?|border\w*Width|shadow(Opacity|Radius))$/

function isKnownValue(name: string, value: unknown): boolean {
  // Animated values are objects and are not checked.
  if (value === undefined || value === null || typeof value === 'object') return true
  if (allowedWords[name]) return allowedWords[name].test(String(value))
  if (name === 'fontFamily') return builtInFonts.has(String(value))
  if (NUMBER.test(name)) return Number.isFinite(value)
  if (!LENGTH.test(name)) return true
  return Number.isFinite(value) || value === 'auto' || /^-?[\d.]+%$/.test(String(value))
}

/** Finds what a browser tolerates but a phone does not: text outside `Text`, and invalid styles. */
export function phoneFaults(tree: ReactTestRendererJSON | ReactTestRendererJSON[] | null) {
  const faults = new Set<string>()
  const visit = (node: ReactTestRendererNode, parent: string) => {
    if (typeof node === 'string') {
      if (parent !== 'Text') faults.add(`"${node}" stands in ${parent}, not in a text`)
      return
    }
    for (const [name, value] of Object.entries(StyleSheet.flatten(node.props.style) ?? {})) {
      if (!(name in knownStyles) || !isKnownValue(name, value)) {
        faults.add(`${node.type} ${node.props.testID ?? ''} has the style ${name}: ${value}`)
      }
    }
    for (const child of node.children ?? []) visit(child, node.type)
  }
  for (const node of [tree ?? []].flat()) visit(node, 'the window')
  return [...faults]
}
