type Tab = 'FeedStack' | 'FeelsStack' | 'ContestStack' | 'DashboardStack'

let current: Tab = 'FeedStack'

/** The last open tab, not counting the recorder: closing the recorder returns to that tab. */
export const lastTab = (): Tab => current

export function rememberTab(name: string): void {
  if (name !== 'CreateFeelsStack') current = name as Tab
}
