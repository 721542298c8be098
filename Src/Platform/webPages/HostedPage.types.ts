/** A script that runs only on pages from `origins`, as it may contain a secret. */
export interface PageScript {
  text: string
  origins: readonly string[]
}

/** Shows a page of the service, such as a checkout. */
export interface HostedPageProps {
  url: string
  onLoadStart?(url: string): void
  /** Also called after a failure. */
  onLoadEnd?(): void
  /** A page could not be loaded, or the server replied with a `status` of 500 or above. */
  onFail?(status?: number): void
  /**
   * On phones the page's own scripts may run before this one. So this script should also send its
   * data in an event that the page listens to.
   */
  scriptAtStart?: PageScript
  /** Whether the page may open the URL. Also called for the first one, `url`. */
  mayOpen(url: string): boolean
  testID?: string
}
