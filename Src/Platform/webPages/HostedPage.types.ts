/** What runs in each page of these origins, and in no other: it may hold a secret. */
export interface PageScript {
  text: string
  origins: readonly string[]
}

/** A page of the service, as a checkout. */
export interface HostedPageProps {
  url: string
  onLoadStart?(address: string): void
  /** Also after a failure. */
  onLoadEnd?(): void
  /** A page could not be reached, or the server had none: then with the `status` that it gave instead. */
  onFail?(status?: number): void
  /**
   * A phone may run it only after the page's first own script: let it also send an event that the page
   * listens to.
   */
  scriptAtStart?: PageScript
  /** Asked for every address the page wants to go to, also the first. */
  mayOpen(address: string): boolean
  testID?: string
}
