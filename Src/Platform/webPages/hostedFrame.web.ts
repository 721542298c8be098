import type { PageScript } from './HostedPage.types'
import { originOf } from './origin'

interface HostedEvents {
  script?: PageScript
  mayOpen(address: string): boolean
  loadStart(address: string): void
  loadEnd(): void
  fail(status?: number): void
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
  private ended = false
  private former = new AbortController()

  constructor(
    private frame: HTMLIFrameElement,
    private home: string,
    private events: HostedEvents,
  ) {}

  async go(address: string, form?: FormData | null): Promise<void> {
    if (this.ended || !this.events.mayOpen(address)) return
    this.events.loadStart(address)
    try {
      const reply = await fetch(address, form ? { method: 'POST', body: form } : {})
      const text = await reply.text()
      if (this.ended) return
      if (reply.status >= 500) return this.events.fail(reply.status)
      // A redirect may lead to a page that is not allowed.
      if (reply.redirected && !this.events.mayOpen(reply.url)) return
      this.write(reply.url, text)
    } catch (error) {
      console.warn('A page could not be opened', error)
      if (!this.ended) this.events.fail()
    } finally {
      if (!this.ended) this.events.loadEnd()
    }
  }

  end(): void {
    this.ended = true
    this.former.abort()
  }

  private write(address: string, text: string): void {
    const page = this.frame.contentWindow as PageWindow | null
    if (!page) return
    this.former.abort()
    this.former = new AbortController()
    page.document.open()
    page.history.replaceState(null, '', address)
    const options = { signal: this.former.signal }
    page.navigation.addEventListener('navigate', (event) => this.leave(event), options)
    const { script } = this.events
    if (script?.origins.includes(originOf(address))) page.eval(script.text)
    page.document.write(text)
    page.document.close()
  }

  /** Called before the page navigates, such as through a link, a form or a script. */
  private leave(event: Event): void {
    const { destination, hashChange, formData } = event as NavigateEvent
    if (hashChange || destination.sameDocument || !event.cancelable) return
    // The browser loads pages of other origins itself: they cannot be read and get no script.
    if (originOf(destination.url) !== originOf(this.home)) {
      if (!this.events.mayOpen(destination.url)) event.preventDefault()
      return
    }
    event.preventDefault()
    void this.go(destination.url, formData)
  }
}
