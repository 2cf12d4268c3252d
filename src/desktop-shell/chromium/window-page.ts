import type { Emitter } from '../emitter';
import type { Shortcut, Undo, WindowEvents } from '../types';
import type { DevTools, DevToolsEvent, PageFrame } from './devtools';
import type { HostMessage, PageMessage } from './page-messages';
import type { PageServer } from './page-server';
import { decodePayload, encodePayload } from './payload';

/** The page that a window lives in, as the browser knows it. */
export interface Target {
  readonly targetId: string;
  readonly sessionId: string;
}

export interface PageContext {
  readonly devtools: DevTools;
  readonly pages: PageServer;
  readonly pageScript: string;
  /** Names of the functions by which page and main process reach each other. */
  readonly binding: string;
  readonly receiver: string;
}

export interface WindowPageOptions extends PageContext {
  readonly events: Emitter<WindowEvents>;
  readonly title: string;
  readonly backgroundColor: string;
  onMessage(message: PageMessage): void;
  onReady(): void;
  /** The user closes the window. False: it stays. */
  mayClose(): boolean;
}

/** What a window shows: its document, the way to it, and whether it has the bridge. */
export class WindowPage {
  readonly #options: WindowPageOptions;
  readonly #shortcuts: { readonly shortcut: Shortcut; readonly listener: () => void }[] = [];
  #opened: Promise<void> = Promise.resolve();
  #target: Target | null = null;
  /** The document that has the bridge, as the browser knows it; null while there is none. */
  #bridgeContext: number | null = null;
  #documents = 0;
  #url = '';
  /** The window shows a page, and not an empty or an error page. */
  #hasPage = false;
  /** Nothing of the app lies before it. */
  #isFirstPage = false;
  #madePage: string | null = null;
  #title: string;
  #backgroundColor: string;
  /** The shell itself takes the document away: it needs no permission. */
  #leaving = false;

  constructor(options: WindowPageOptions) {
    this.#options = options;
    this.#title = options.title;
    this.#backgroundColor = options.backgroundColor;
  }

  url = () => this.#url;
  target = () => this.#target;
  /** Tells one document from the next. */
  currentDocument = () => this.#documents;

  /** What is asked of the page from now on waits for its target. */
  waitFor(opened: Promise<void>): void {
    this.#opened = opened;
  }

  async attach(target: Target): Promise<void> {
    const { devtools, binding, pageScript } = this.#options;
    this.#target = target;
    const send = (method: string, params?: object) => devtools.send(method, params, target.sessionId);
    await Promise.all([
      send('Emulation.setDefaultBackgroundColorOverride', { color: toRgba(this.#backgroundColor) }),
      send('Page.enable'),
      send('Runtime.addBinding', { name: binding }),
      send('Runtime.enable'),
      send('Inspector.enable'),
      send('Page.addScriptToEvaluateOnNewDocument', { source: pageScript }),
      send('Runtime.runIfWaitingForDebugger'),
    ]);
  }

  detach(): void {
    this.#target = null;
    this.#bridgeContext = null;
  }

  /** Frees what the page server keeps for the window. */
  dispose(): void {
    this.#bridgeContext = null;
    if (this.#madePage) this.#options.pages.drop(this.#madePage);
  }

  async setBackgroundColor(color: string): Promise<void> {
    this.#backgroundColor = color;
    await this.ask('Emulation.setDefaultBackgroundColorOverride', { color: toRgba(color) });
  }

  async setTitle(title: string): Promise<void> {
    this.#title = title;
    await this.ask('Runtime.evaluate', { expression: `document.title = ${JSON.stringify(title)}` });
  }

  async loadHtml(html: string, bridge: boolean): Promise<void> {
    const { pages } = this.#options;
    const old = this.#madePage;
    this.#madePage = pages.publish(html, bridge);
    await this.navigate(this.#madePage);
    if (old) pages.drop(old);
  }

  async reload(): Promise<void> {
    this.#leaving = true;
    await this.ask('Page.reload');
  }

  async navigate(url: string): Promise<void> {
    await this.#opened;
    if (!this.#target) return;
    this.#leaving = true;
    const { errorText } = await this.#options.devtools.send<{ errorText?: string }>(
      'Page.navigate',
      { url },
      this.#target.sessionId,
    );
    if (errorText) throw new Error(`${errorText} (${url})`);
    this.#url = url;
  }

  /** Tells the page something. A page that has gone meanwhile needs it no more. */
  async ask(method: string, params?: object): Promise<void> {
    await this.#opened;
    if (!this.#target) return;
    await this.#options.devtools.send(method, params, this.#target.sessionId).catch(() => {});
  }

  post(message: HostMessage): void {
    if (this.#bridgeContext === null) return;
    // Single quotes: the many double ones of the payload need no escape then.
    const text = encodePayload(message).replace(/[\\']/g, '\\$&');
    const expression = `${this.#options.receiver}('${text}')`;
    void this.ask('Runtime.evaluate', { expression, contextId: this.#bridgeContext, silent: true });
  }

  onShortcut(shortcut: Shortcut, listener: () => void): Undo {
    const entry = { shortcut, listener };
    this.#shortcuts.push(entry);
    this.postShortcuts();
    return () => {
      const index = this.#shortcuts.indexOf(entry);
      if (index >= 0) this.#shortcuts.splice(index, 1);
      this.postShortcuts();
    };
  }

  /** Each new document has to hear them. */
  postShortcuts(): void {
    this.post(['shortcuts', this.#shortcuts.map(({ shortcut }) => shortcut)]);
  }

  runShortcut(index: number): void {
    this.#shortcuts[index]?.listener();
  }

  handleEvent(event: DevToolsEvent): void {
    const { events, binding, pages, onMessage } = this.#options;
    switch (event.method) {
      case 'Runtime.executionContextCreated': {
        const { id, origin, auxData } = event.params.context;
        if (!auxData.isDefault || auxData.frameId !== this.#target?.targetId) return;
        this.#documents += 1;
        this.#bridgeContext = pages.isOwnOrigin(origin) ? id : null;
        events.emit('pageStarted');
        return;
      }
      case 'Runtime.executionContextsCleared':
        this.#bridgeContext = null;
        return;
      case 'Runtime.bindingCalled': {
        // Frames in the page have the binding too: nobody listens to them.
        const { name, payload, executionContextId } = event.params;
        if (name !== binding || executionContextId !== this.#bridgeContext) return;
        onMessage(decodePayload(payload) as PageMessage);
        return;
      }
      case 'Page.frameNavigated':
        if (!event.params.frame.parentId) this.#documentChanged(event.params.frame);
        return;
      case 'Page.navigatedWithinDocument':
        if (event.params.frameId !== this.#target?.targetId) return;
        this.#leaving = false;
        this.#url = event.params.url;
        events.emit('navigatedInPage', this.#url);
        return;
      case 'Page.loadEventFired':
        if (this.#hasPage) this.#documentLoaded();
        return;
      case 'Page.javascriptDialogOpening':
        this.#answerDialog(event.params.type);
        return;
      case 'Inspector.targetCrashed':
        this.#bridgeContext = null;
        events.emit('pageGone', { reason: 'crashed', exitCode: -1 });
    }
  }

  #documentChanged({ url, urlFragment = '', unreachableUrl }: PageFrame): void {
    this.#leaving = false;
    const hadPage = this.#hasPage;
    this.#hasPage = !unreachableUrl && !url.startsWith('data:');
    this.#isFirstPage = this.#hasPage && !hadPage;
    if (this.#hasPage) this.#url = url + urlFragment;
    if (!unreachableUrl) return;
    const description = 'The page cannot be reached';
    this.#options.events.emit('pageLoadFailed', { code: -1, description, url: unreachableUrl });
  }

  #documentLoaded(): void {
    // The way back must not lead out of the app: for the browser that would be its end.
    if (this.#isFirstPage) void this.ask('Page.resetNavigationHistory');
    // A browser lets a page hold its closing back only after the user has touched it: this counts as a touch.
    void this.ask('Runtime.evaluate', { expression: '0', userGesture: true });
    if (this.#title) void this.setTitle(this.#title);
    this.#options.onReady();
    this.#options.events.emit('pageLoaded');
  }

  #answerDialog(type: string): void {
    // Pages have dialogs of their own: a question that nobody sees is never answered with yes.
    const accept = type === 'beforeunload' && (this.#leaving || this.#options.mayClose());
    void this.ask('Page.handleJavaScriptDialog', { accept });
  }
}

/** "#rrggbb" or "#rrggbbaa", as the protocol wants it. */
function toRgba(color: string): object {
  const [r = 0, g = 0, b = 0, a = 255] = [1, 3, 5, 7]
    .filter((at) => at < color.length)
    .map((at) => Number.parseInt(color.slice(at, at + 2), 16));
  return { r, g, b, a: a / 255 };
}
