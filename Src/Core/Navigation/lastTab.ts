type Tab = 'FeedStack' | 'FeelsStack' | 'ContestStack' | 'DashboardStack'

let last: Tab = 'FeedStack'

/** The last open tab, not counting the recorder: closing the recorder returns to that tab. */
export const lastTab = (): Tab => last

export function rememberTab(name: string): void {
  if (name !== 'CreateFeelsStack') last = name as Tab
}
