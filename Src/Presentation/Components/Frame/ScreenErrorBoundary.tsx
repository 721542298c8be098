import { Component, type ErrorInfo, type ReactNode } from 'react'
import { StyleSheet, TouchableOpacity, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface ScreenErrorBoundaryProps {
  children: ReactNode
  fallbackLabel?: string
  autoRetryCount?: number
  autoRetryDelayMs?: number
  /** Use a black background in light mode too, as for videos. */
  onBlack?: boolean
  /** When this value changes, failed content is rendered again. */
  retryToken?: unknown
}

/**
 * Shows an error with a retry button if this part of a screen fails to render. Content that had
 * rendered before is also retried once automatically.
 */
export class ScreenErrorBoundary extends Component<
  ScreenErrorBoundaryProps,
  { hasError: boolean }
> {
  override state = { hasError: false }
  private retryTimer?: ReturnType<typeof setTimeout>
  private autoRetryAttempts = 0

  static getDerivedStateFromError() {
    return { hasError: true }
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    console.error('[ScreenErrorBoundary]', error, componentStack)
  }

  override componentDidUpdate(
    previousProps: ScreenErrorBoundaryProps,
    { hasError: hadError }: { hasError: boolean },
  ) {
    if (!this.state.hasError) return
    if (previousProps.retryToken !== this.props.retryToken) this.retry()
    else if (!hadError) this.scheduleAutoRetry()
  }

  override componentWillUnmount() {
    clearTimeout(this.retryTimer)
  }

  private scheduleAutoRetry() {
    const { autoRetryCount = 1, autoRetryDelayMs = 180 } = this.props
    if (this.autoRetryAttempts >= autoRetryCount) return
    clearTimeout(this.retryTimer)
    this.retryTimer = setTimeout(() => {
      this.autoRetryAttempts += 1
      this.setState({ hasError: false })
    }, autoRetryDelayMs)
  }

  private retry = () => {
    clearTimeout(this.retryTimer)
    this.autoRetryAttempts = 0
    this.setState({ hasError: false })
  }

  override render() {
    const { children, fallbackLabel, onBlack } = this.props
    if (!this.state.hasError) return children
    return <Fallback label={fallbackLabel} onBlack={onBlack} onRetry={this.retry} />
  }
}

interface FallbackProps {
  label?: string
  onBlack?: boolean
  onRetry: () => void
}

function Fallback({ label, onBlack, onRetry }: FallbackProps) {
  const { t } = useTranslation()
  const { base_100, primaryContent } = useDravikTheme()
  return (
    <View style={[styles.fallback, { backgroundColor: onBlack ? '#000' : base_100 }]}>
      <CommonTypography
        fontFamily="SemiBold"
        style={[styles.label, { color: onBlack ? '#fff' : primaryContent }]}
      >
        {label ?? t('shared.somethingWentWrong')}
      </CommonTypography>
      <TouchableOpacity role="button" activeOpacity={0.7} onPress={onRetry} style={styles.button}>
        <CommonTypography fontFamily="Bold" style={styles.buttonText}>
          {t('shared.retry')}
        </CommonTypography>
      </TouchableOpacity>
    </View>
  )
}

const styles = StyleSheet.create({
  fallback: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
  },
  label: { marginBottom: 16, fontSize: 17, textAlign: 'center' },
  button: {
    justifyContent: 'center',
    minHeight: 44,
    paddingHorizontal: 24,
    paddingVertical: 12,
    borderRadius: 10,
    backgroundColor: '#FF4E8C',
  },
  buttonText: { color: '#fff', fontSize: 15 },
})
