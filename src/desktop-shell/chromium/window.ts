import { Emitter } from '../emitter';
import type {
  Rect,
  ShellWindow,
  Shortcut,
  Size,
  Undo,
  WindowEvents,
  WindowLimits,
  WindowOptions,
} from '../types';
import type { DevTools, DevToolsEvent, PageFrame } from './devtools';
import type { HostMessage, PageMessage, PageReport } from './page-messages';
import type { PageServer } from './page-server';
import { decodePayload, encodePayload } from './payload';
import { Placement, type PlacementChange } from './placement';

/** What the windows of one browser have in common. */
export interface WindowContext {
  readonly devtools: DevTools;
  readonly pages: PageServer;
  readonly pageScript: string;
  readonly binding: string;
  readonly receiver: string;
  frame(): Size;
  /** Completes when the frame is known. */
  readonly laidOut: Promise<unknown>;
  workAreaAt(bounds: Rect): Rect;
  /** Gets the browser to open a window with an empty page. */
  openTarget(window: ChromiumWindow): Promise<Target>;
  onAttached(target: Target): void;
  onMessage(window: ChromiumWindow, message: PageMessage): void;
  onFocus(window: ChromiumWindow, focused: boolean): void;
  onClosed(window: ChromiumWindow): void;
  onError(message: string, error: unknown): void;
}

/** The page that a window lives in, as the browser knows it. */
export interface Target {
  readonly targetId: string;
  readonly sessionId: string;
}

const NO_LIMITS: WindowLimits = {
  resizable: true,
  maximizable: true,
  minimizable: true,
  minimumSize: null,
  maximumSize: null,
};

export class ChromiumWindow implements ShellWindow {
  readonly id: number;
  readonly #context: WindowContext;
  readonly #events: Emitter<WindowEvents>;
  readonly #placement: Placement;
  readonly #shortcuts: { readonly shortcut: Shortcut; readonly listener: () => void }[] = [];
  #opened: Promise<void>;
  #target: Target | null = null;
  /** The document that has the bridge, as the browser knows it; null while there is none. */
  #bridgeContext: number | null = null;
  #documents = 0;
  #url = '';
  #madePage: string | null = null;
  #title: string;
  #backgroundColor: string;
  #opacity = 1;
  #limits: WindowLimits;
  #visible = false;
  #focused = false;
  #ready = false;
  /** The shell itself takes the document away: it needs no permission. */
  #leaving = false;
  #mayClose = false;
  #destroyed = false;

  constructor(id: number, options: WindowOptions, context: WindowContext) {
    this.id = id;
    this.#title = options.title ?? '';
    this.#context = context;
    this.#backgroundColor = options.backgroundColor ?? '#000000';
    this.#limits = { ...NO_LIMITS, ...options.limits };
    this.#events = new Emitter((error) => context.onError('A window’s listener has failed', error));
    this.#placement = new Placement({ ...context, events: this.#events });
    const { x, y, ...size } = options.bounds ?? { width: 800, height: 600 };
    this.#opened = this.#open(() => ({
      left: x,
      top: y,
      ...(options.contentSize ? this.#placement.outerSize(options.contentSize) : size),
    }));
  }

  #open(place: () => PlacementChange): Promise<void> {
    this.#placement.assume(place());
    const opened = this.#context
      .openTarget(this)
      .then((target) => this.#attach(target))
      .catch((error: unknown) => {
        if (!this.#destroyed) this.#context.onError('A window could not be opened', error);
        this.#finish();
      });
    this.#placement.waitFor(Promise.all([opened, this.#context.laidOut]));
    void this.#placement.change(place);
    return opened;
  }

  async #attach(target: Target): Promise<void> {
    const { devtools, binding, pageScript } = this.#context;
    this.#target = target;
    const send = (method: string, params?: object) => devtools.send(method, params, target.sessionId);
    await Promise.all([
      this.#placement.attach(target.targetId),
      send('Emulation.setDefaultBackgroundColorOverride', { color: toRgba(this.#backgroundColor) }),
      send('Page.enable'),
      send('Runtime.addBinding', { name: binding }),
      send('Runtime.enable'),
      send('Inspector.enable'),
      send('Page.addScriptToEvaluateOnNewDocument', { source: pageScript }),
      send('Runtime.runIfWaitingForDebugger'),
    ]);
    this.#context.onAttached(target);
  }

  isDestroyed = () => this.#destroyed;
  isVisible = () => this.#visible && !this.#destroyed && !this.isMinimized();
  isFocused = () => this.#focused;
  isMinimized = () => this.#placement.state === 'minimized';
  isMaximized = () => this.#placement.state === 'maximized';
  isFullScreen = () => this.#placement.state === 'fullscreen';
  bounds = () => this.#placement.bounds();
  contentSize = () => this.#placement.contentSize();
  opacity = () => this.#opacity;
  limits = () => this.#limits;
  url = () => this.#url;

  // On the screen

  async show(): Promise<void> {
    await this.showInactive();
    await this.focus();
  }

  async showInactive(): Promise<void> {
    const wasVisible = this.isVisible();
    this.#visible = true;
    if (this.isMinimized()) await this.restore();
    if (!wasVisible) this.#events.emit('shown');
  }

  async hide(): Promise<void> {
    this.#visible = false;
    await this.minimize();
  }

  focus = () => this.#ask('Page.bringToFront');
  moveToTop = () => this.focus();
  minimize = () => this.#placement.change({ windowState: 'minimized' });
  maximize = () => this.#placement.change({ windowState: 'maximized' });
  restore = () => this.#placement.change({ windowState: 'normal' });
  setFullScreen = (on: boolean) => this.#placement.change({ windowState: on ? 'fullscreen' : 'normal' });
  setBounds = ({ x, y, ...size }: Partial<Rect>) => this.#placement.change({ left: x, top: y, ...size });
  setContentSize = (size: Size) => this.#placement.change(() => this.#placement.outerSize(size));
  center = () => this.#placement.center();

  async setLimits(limits: Partial<WindowLimits>): Promise<void> {
    this.#limits = { ...this.#limits, ...limits };
  }

  async setOpacity(opacity: number): Promise<void> {
    this.#opacity = opacity;
  }

  async setAlwaysOnTop(): Promise<void> {}
  async setClickThrough(): Promise<void> {}

  async setBackgroundColor(color: string): Promise<void> {
    this.#backgroundColor = color;
    await this.#ask('Emulation.setDefaultBackgroundColorOverride', { color: toRgba(color) });
  }

  async setTitle(title: string): Promise<void> {
    this.#title = title;
    await this.#ask('Runtime.evaluate', { expression: `document.title = ${JSON.stringify(title)}` });
  }

  // The page

  loadRoute = (route: string) => this.#navigate(this.#context.pages.routeAddress(route));

  async loadHtml(html: string, options?: { readonly bridge?: boolean }): Promise<void> {
    const { pages } = this.#context;
    const old = this.#madePage;
    this.#madePage = pages.publish(html, options?.bridge === true);
    await this.#navigate(this.#madePage);
    if (old) pages.drop(old);
  }

  async reload(): Promise<void> {
    this.#leaving = true;
    await this.#ask('Page.reload');
  }

  async #navigate(url: string): Promise<void> {
    await this.#opened;
    if (this.#destroyed || !this.#target) return;
    this.#leaving = true;
    const { errorText } = await this.#context.devtools.send<{ errorText?: string }>(
      'Page.navigate',
      { url },
      this.#target.sessionId,
    );
    if (errorText) throw new Error(`${errorText} (${url})`);
    this.#url = url;
  }

  /** Tells the page something. A page that has gone meanwhile needs it no more. */
  async #ask(method: string, params?: object): Promise<void> {
    await this.#opened;
    if (this.#destroyed || !this.#target) return;
    await this.#context.devtools.send(method, params, this.#target.sessionId).catch(() => {});
  }

  send(channel: string, payload?: unknown): void {
    this.post(['event', channel, payload]);
  }

  post(message: HostMessage): void {
    if (this.#bridgeContext === null) return;
    // Single quotes: the many double ones of the payload need no escape then.
    const text = encodePayload(message).replace(/[\\']/g, '\\$&');
    const expression = `${this.#context.receiver}('${text}')`;
    void this.#ask('Runtime.evaluate', { expression, contextId: this.#bridgeContext, silent: true });
  }

  // The end

  close(): void {
    if (!this.#destroyed && this.#events.ask('closeRequested', {}) === 'free') this.destroy();
  }

  destroy(): void {
    if (this.#destroyed) return;
    const opened = this.#opened;
    this.#finish();
    void opened.then(() => {
      const targetId = this.#target?.targetId;
      if (targetId) this.#context.devtools.send('Target.closeTarget', { targetId }).catch(() => {});
    });
  }

  #finish(): void {
    if (this.#destroyed) return;
    this.#destroyed = true;
    this.#focused = false;
    this.#bridgeContext = null;
    this.#placement.detach();
    if (this.#madePage) this.#context.pages.drop(this.#madePage);
    this.#context.onClosed(this);
    this.#events.emit('closed');
  }

  /** The target has gone. When the page could not hold the browser back, the window comes again if the app wants. */
  lose(browserLives: boolean): void {
    if (this.#destroyed) return;
    const comesAgain = browserLives && !this.#mayClose && this.#url !== '';
    if (!comesAgain || this.#events.ask('closeRequested', {}) === 'free') {
      this.#finish();
      return;
    }
    const { x, y, width, height } = this.bounds();
    this.#target = null;
    this.#bridgeContext = null;
    this.#opened = this.#open(() => ({ left: x, top: y, width, height }));
    this.#navigate(this.#url).catch((error: unknown) =>
      this.#context.onError('A window could not be opened again', error),
    );
  }

  // Events

  on<K extends keyof WindowEvents>(event: K, listener: (...args: WindowEvents[K]) => void): Undo {
    return this.#events.on(event, listener);
  }

  once<K extends keyof WindowEvents>(event: K, listener: (...args: WindowEvents[K]) => void): Undo {
    return this.#events.once(event, listener);
  }

  onShortcut(shortcut: Shortcut, listener: () => void): Undo {
    const entry = { shortcut, listener };
    this.#shortcuts.push(entry);
    this.#postShortcuts();
    return () => {
      const index = this.#shortcuts.indexOf(entry);
      if (index >= 0) this.#shortcuts.splice(index, 1);
      this.#postShortcuts();
    };
  }

  #postShortcuts(): void {
    this.post(['shortcuts', this.#shortcuts.map(({ shortcut }) => shortcut)]);
  }

  livesIn = (id: string) => this.#target?.targetId === id || this.#target?.sessionId === id;
  hasBridge = () => this.#bridgeContext !== null;
  /** Tells one document from the next. */
  currentDocument = () => this.#documents;

  handleEvent(event: DevToolsEvent): void {
    switch (event.method) {
      case 'Runtime.executionContextCreated': {
        const { id, origin, auxData } = event.params.context;
        if (!auxData.isDefault || auxData.frameId !== this.#target?.targetId) return;
        this.#documents += 1;
        this.#bridgeContext = this.#context.pages.isOwnOrigin(origin) ? id : null;
        return;
      }
      case 'Runtime.executionContextsCleared':
        this.#bridgeContext = null;
        return;
      case 'Runtime.bindingCalled': {
        // Frames of other origins have the binding too: nobody listens to them.
        const { name, payload, executionContextId } = event.params;
        if (name !== this.#context.binding || executionContextId !== this.#bridgeContext) return;
        this.#context.onMessage(this, decodePayload(payload) as PageMessage);
        return;
      }
      case 'Page.frameNavigated':
        if (!event.params.frame.parentId) this.#documentChanged(event.params.frame);
        return;
      case 'Page.navigatedWithinDocument':
        if (event.params.frameId !== this.#target?.targetId) return;
        this.#leaving = false;
        this.#url = event.params.url;
        this.#events.emit('navigatedInPage', this.#url);
        return;
      case 'Page.loadEventFired':
        if (this.#url) this.#documentLoaded();
        return;
      case 'Page.javascriptDialogOpening':
        this.#answerPageDialog(event.params.type);
        return;
      case 'Inspector.targetCrashed':
        this.#bridgeContext = null;
        this.#events.emit('pageGone', { reason: 'crashed', exitCode: -1 });
    }
  }

  #documentChanged({ url, urlFragment = '', unreachableUrl }: PageFrame): void {
    this.#leaving = false;
    if (unreachableUrl) {
      const description = 'The page cannot be reached';
      this.#events.emit('pageLoadFailed', { code: -1, description, url: unreachableUrl });
    } else if (!url.startsWith('data:')) {
      this.#url = url + urlFragment;
    }
  }

  #documentLoaded(): void {
    // A browser lets a page hold its closing back only after the user has touched it: this counts as a touch.
    void this.#ask('Runtime.evaluate', { expression: '0', userGesture: true });
    if (this.#title) void this.setTitle(this.#title);
    this.#becomeReady();
    this.#events.emit('pageLoaded');
  }

  #answerPageDialog(type: string): void {
    const asks = type === 'beforeunload' && !this.#leaving && !this.#destroyed;
    this.#mayClose = !asks || this.#events.ask('closeRequested', {}) === 'free';
    void this.#ask('Page.handleJavaScriptDialog', { accept: this.#mayClose });
  }

  #becomeReady(): void {
    if (this.#ready) return;
    this.#ready = true;
    this.#events.emit('readyToShow');
  }

  /** What the page script tells about the window itself. */
  handleReport(message: PageReport): void {
    switch (message[0]) {
      case 'started':
        this.#postShortcuts();
        return;
      case 'painted':
        this.#becomeReady();
        return;
      case 'placed':
        this.#placement.refresh().catch(() => {});
        return;
      case 'focused':
      case 'blurred':
        this.#focused = message[0] === 'focused';
        this.#context.onFocus(this, this.#focused);
        if (this.#focused) this.#events.emit('focused');
        return;
      case 'shortcut':
        this.#shortcuts[message[1]]?.listener();
        return;
      case 'open':
        this.requestNewWindow(message[1]);
    }
  }

  requestNewWindow(url: string): void {
    const own = URL.canParse(url) && this.#context.pages.isOwnOrigin(new URL(url).origin);
    if (!own) this.#events.emit('newWindowRequested', url);
  }
}

/** "#rrggbb" or "#rrggbbaa", as the protocol wants it. */
function toRgba(color: string): object {
  const [r = 0, g = 0, b = 0, a = 255] = [1, 3, 5, 7]
    .filter((at) => at < color.length)
    .map((at) => Number.parseInt(color.slice(at, at + 2), 16));
  return { r, g, b, a: a / 255 };
}
