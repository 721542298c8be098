import type { PageScript } from './HostedPage.types'
import { originOf } from './origin'

interface HostedFrameProps {
  script?: PageScript
  mayOpen(url: string): boolean
  onLoadStart(url: string): void
  onLoadEnd(): void
  onFail(status?: number): void
}

interface NavigateEvent extends Event {
  hashChange: boolean
  formData: FormData | null
  destination: { url: string; sameDocument: boolean }
}

type PageWindow = Window &
  typeof globalThis & { navigation: EventTarget; eval(script: string): unknown }

/**
 * Fetches pages of the app's own origin and writes them into a frame, so that a script can run
 * before the page's own scripts, and navigations can be refused.
 */
export class HostedFrame {
  private isClosed = false
  private pageListeners = new AbortController()

  constructor(
    private frame: HTMLIFrameElement,
    private homeUrl: string,
    private props: HostedFrameProps,
  ) {}

  async load(url: string, form?: FormData | null): Promise<void> {
    if (this.isClosed || !this.props.mayOpen(url)) return
    this.props.onLoadStart(url)
    try {
      const response = await fetch(url, form ? { method: 'POST', body: form } : {})
      const html = await response.text()
      if (this.isClosed) return
      if (response.status >= 500) return this.props.onFail(response.status)
      // A redirect may lead to a page that is not allowed.
      if (response.redirected && !this.props.mayOpen(response.url)) return
      this.writePage(response.url, html)
    } catch (error) {
      console.warn('A page could not be opened', error)
      if (!this.isClosed) this.props.onFail()
    } finally {
      if (!this.isClosed) this.props.onLoadEnd()
    }
  }

  close(): void {
    this.isClosed = true
    this.pageListeners.abort()
  }

  private writePage(url: string, html: string): void {
    const page = this.frame.contentWindow as PageWindow | null
    if (!page) return
    this.pageListeners.abort()
    this.pageListeners = new AbortController()
    page.document.open()
    page.history.replaceState(null, '', url)
    const options = { signal: this.pageListeners.signal }
    page.navigation.addEventListener('navigate', (event) => this.onNavigate(event), options)
    const { script } = this.props
    if (script?.origins.includes(originOf(url))) page.eval(script.text)
    page.document.write(html)
    page.document.close()
  }

  /** Called before the page navigates, such as through a link, a form or a script. */
  private onNavigate(event: Event): void {
    const { destination, hashChange, formData } = event as NavigateEvent
    if (hashChange || destination.sameDocument || !event.cancelable) return
    // The browser loads pages of other origins itself: they cannot be read and get no script.
    if (originOf(destination.url) !== originOf(this.homeUrl)) {
      if (!this.props.mayOpen(destination.url)) event.preventDefault()
      return
    }
    event.preventDefault()
    void this.load(destination.url, formData)
  }
}
