import { Component, type ErrorInfo, type ReactNode } from 'react'
import { Pressable, StyleSheet, Text, View } from 'react-native'
import { translator } from '@/Presentation/Translations/translator'

interface Props {
  children: ReactNode
}

/**
 * Catches the render errors of all screens. The theme may be what failed, so the error screen has
 * fixed colours. The session in the store survives.
 */
export class AppErrorBoundary extends Component<Props, { hasError: boolean }> {
  override state = { hasError: false }

  static getDerivedStateFromError() {
    return { hasError: true }
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    console.error('[AppErrorBoundary] Render failure caught:', error, componentStack)
  }

  handleRetry = () => this.setState({ hasError: false })

  override render() {
    if (!this.state.hasError) return this.props.children
    const t = translator.getT()
    return (
      <View style={styles.screen}>
        <Text style={styles.title}>{t('shared.somethingWentWrong')}</Text>
        <Text style={styles.message}>{t('navigation.crashed')}</Text>
        <Pressable accessibilityRole="button" style={styles.button} onPress={this.handleRetry}>
          <Text style={styles.label}>{t('navigation.tryAgain')}</Text>
        </Pressable>
      </View>
    )
  }
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 24,
    backgroundColor: '#FFFFFF',
  },
  title: { fontSize: 24, fontWeight: 'bold', color: '#1F2937', textAlign: 'center' },
  message: {
    fontSize: 15,
    lineHeight: 22,
    color: '#6B7280',
    textAlign: 'center',
    marginTop: 12,
    marginBottom: 24,
  },
  button: {
    minWidth: 160,
    paddingVertical: 14,
    paddingHorizontal: 24,
    borderRadius: 12,
    alignItems: 'center',
    backgroundColor: '#FF4E8C',
  },
  label: { color: '#FFFFFF', fontWeight: 'bold', fontSize: 16 },
})
