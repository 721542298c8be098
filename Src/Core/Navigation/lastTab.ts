type Tab = 'FeedStack' | 'FeelsStack' | 'ContestStack' | 'DashboardStack'

let last: Tab = 'FeedStack'

/** The tab from which the recorder was opened. */
export const lastTab = (): Tab => last

export function rememberTab(name: string): void {
  if (name !== 'CreateFeelsStack') last = name as Tab
}
