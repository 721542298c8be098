import { StyleSheet, Text } from 'react-native'

/** A second, smaller line within a text, such as that of a button. */
export const LineBelow = ({ text }: { text?: string }) =>
  text ? <Text style={styles.line}>{`\n${text}`}</Text> : null

const styles = StyleSheet.create({ line: { fontSize: 11 } })
