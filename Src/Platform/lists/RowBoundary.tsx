import { Component, type ReactNode } from 'react'
import { StyleSheet, Text } from 'react-native'
import { usePlatformTheme } from '../look/look'

interface RowBoundaryProps {
  /** After an error the row is rendered again once this record changes. */
  row: unknown
  children: ReactNode
}

interface State {
  row: unknown
  hasFailed: boolean
}

/** Shows a notice in place of a row that fails to render, so that the other rows stay. */
export class RowBoundary extends Component<RowBoundaryProps, State> {
  override state: State = { row: this.props.row, hasFailed: false }

  static getDerivedStateFromError(): Partial<State> {
    return { hasFailed: true }
  }

  static getDerivedStateFromProps({ row }: RowBoundaryProps, previous: State): State | null {
    return row === previous.row ? null : { row, hasFailed: false }
  }

  override componentDidCatch(error: Error) {
    console.error('A row could not be drawn:', error)
  }

  override render() {
    return this.state.hasFailed ? <Notice /> : this.props.children
  }
}

function Notice() {
  const { colours, fonts, words } = usePlatformTheme()
  return (
    <Text style={[styles.notice, fonts.regular, { color: colours.faintText }]}>
      {words.rowFailed}
    </Text>
  )
}

const styles = StyleSheet.create({
  notice: { padding: 16, fontSize: 14, lineHeight: 20, textAlign: 'center' },
})
