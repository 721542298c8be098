export type AppState = 'active' | 'inactive' | 'background'

export interface AppStates {
  appState(): AppState
  onAppState(listener: (state: AppState) => void): () => void
  leaveApp(): void
  /** The handler that was there before still runs. */
  onUncaughtError(log: (error: unknown, fatal: boolean) => void): void
  hideSplash(): void
}
