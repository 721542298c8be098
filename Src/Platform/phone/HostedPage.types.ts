/** A page of the service, as a checkout. */
export interface HostedPageProps {
  url: string
  onLoadStart?(address: string): void
  /** Also after a failure. */
  onLoadEnd?(): void
  /** Runs before the page's own scripts where the system can do that, else right after them. */
  scriptAtStart?: string
  /** Asked for every address the page wants to go to, also the first. */
  mayOpen(address: string): boolean
  testID?: string
}
