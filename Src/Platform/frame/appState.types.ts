export type AppState = 'active' | 'inactive' | 'background'

export interface AppStates {
  appState(): AppState
  onAppState(listener: (state: AppState) => void): () => void
  leaveApp(): void
  /** Calls `log` for each uncaught error. The previous error handler still runs. */
  onUncaughtError(log: (error: unknown, fatal: boolean) => void): void
  hideSplash(): void
}
