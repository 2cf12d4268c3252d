import { Emitter } from '../emitter';
import type { Rect, ShellWindow, Size, WindowEvents, WindowLimits, WindowOptions } from '../types';
import type { PageMessage, PageReport } from './page-messages';
import { Placement, type PlacementChange } from './placement';
import { type PageContext, type Target, WindowPage } from './window-page';

/** What the windows of one browser have in common. */
export interface WindowContext extends PageContext {
  /** What the system's frame adds to the size of a page, and when it is known. */
  frame(): Size;
  readonly laidOut: Promise<unknown>;
  workAreaAt(bounds: Rect): Rect;
  /** Gets the browser to open a window with an empty page. */
  openTarget(): Promise<Target>;
  onAttached(target: Target): void;
  onMessage(window: ChromiumWindow, message: PageMessage): void;
  onFocus(window: ChromiumWindow, focused: boolean): void;
  /** The app has brought the window to the front. */
  onRaised(window: ChromiumWindow): void;
  onClosed(window: ChromiumWindow): void;
  onError(message: string, error: unknown): void;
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
  readonly page: WindowPage;
  readonly staysOnTop: boolean;
  readonly #context: WindowContext;
  readonly #events: Emitter<WindowEvents>;
  readonly #placement: Placement;
  #opened: Promise<void>;
  #opacity = 1;
  #limits: WindowLimits;
  #visible = false;
  #focused = false;
  #ready = false;
  /** The app has been asked and lets the window go. */
  #closing = false;
  #destroyed = false;

  constructor(id: number, options: WindowOptions, context: WindowContext) {
    this.id = id;
    this.staysOnTop = options.alwaysOnTop ?? false;
    this.#context = context;
    this.#limits = { ...NO_LIMITS, ...options.limits };
    this.#events = new Emitter((error) => context.onError('A window’s listener has failed', error));
    this.#placement = new Placement({ ...context, events: this.#events });
    this.page = new WindowPage({
      ...context,
      events: this.#events,
      title: options.title ?? '',
      backgroundColor: options.backgroundColor ?? '#000000',
      onMessage: (message) => context.onMessage(this, message),
      onReady: () => this.#becomeReady(),
      mayClose: () => this.#mayClose(),
    });
    const { x, y, ...size } = options.bounds ?? { width: 800, height: 600 };
    this.#opened = this.#open(() => ({
      left: x,
      top: y,
      ...(options.contentSize ? this.#placement.outerSize(options.contentSize) : size),
    }));
  }

  #open(place: () => PlacementChange): Promise<void> {
    this.#placement.assume(place());
    const opened = this.#attach().catch((error: unknown) => {
      if (!this.#destroyed) this.#context.onError('A window could not be opened', error);
      this.#finish();
    });
    this.page.waitFor(opened);
    this.#placement.waitFor(Promise.all([opened, this.#context.laidOut]));
    void this.#placement.change(place);
    return opened;
  }

  async #attach(): Promise<void> {
    const target = await this.#context.openTarget();
    await Promise.all([this.#placement.attach(target.targetId), this.page.attach(target)]);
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
  url = () => this.page.url();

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

  async focus(): Promise<void> {
    await this.page.ask('Page.bringToFront');
    this.#context.onRaised(this);
  }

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

  setBackgroundColor = (color: string) => this.page.setBackgroundColor(color);
  setTitle = (title: string) => this.page.setTitle(title);
  loadRoute = (route: string) => this.page.navigate(this.#context.pages.routeAddress(route));
  loadHtml = (html: string, options?: { readonly bridge?: boolean }) =>
    this.page.loadHtml(html, options?.bridge === true);
  reload = () => this.page.reload();
  send = (channel: string, payload?: unknown) => this.page.post(['event', channel, payload]);

  on: ShellWindow['on'] = (event, listener) => this.#events.on(event, listener);
  once: ShellWindow['once'] = (event, listener) => this.#events.once(event, listener);
  onShortcut: ShellWindow['onShortcut'] = (shortcut, listener) => this.page.onShortcut(shortcut, listener);

  close(): void {
    if (!this.#destroyed && this.#mayClose()) this.destroy();
  }

  #mayClose(): boolean {
    this.#closing = this.#events.ask('closeRequested', {}) === 'free';
    return this.#closing;
  }

  destroy(): void {
    if (this.#destroyed) return;
    this.#finish();
    void this.#opened.then(() => {
      const targetId = this.page.target()?.targetId;
      if (targetId) this.#context.devtools.send('Target.closeTarget', { targetId }).catch(() => {});
    });
  }

  #finish(): void {
    if (this.#destroyed) return;
    this.#destroyed = true;
    this.#focused = false;
    this.#placement.detach();
    this.page.dispose();
    this.#context.onClosed(this);
    this.#events.emit('closed');
  }

  /** The target has gone. If its page could not hold the browser back, the app may still want the window again. */
  lose(browserLives: boolean): void {
    if (this.#destroyed) return;
    const url = this.url();
    if (!browserLives || this.#closing || url === '' || this.#mayClose()) {
      this.#finish();
      return;
    }
    const { x, y, width, height } = this.bounds();
    this.page.detach();
    this.#opened = this.#open(() => ({ left: x, top: y, width, height }));
    this.page
      .navigate(url)
      .catch((error: unknown) => this.#context.onError('A window could not be opened again', error));
  }

  #becomeReady(): void {
    if (this.#ready) return;
    this.#ready = true;
    this.#events.emit('readyToShow');
  }

  livesIn(id: string): boolean {
    const target = this.page.target();
    return target?.targetId === id || target?.sessionId === id;
  }

  /** What the page script tells about the window itself. */
  handleReport(report: PageReport): void {
    switch (report[0]) {
      case 'started':
        this.page.postShortcuts();
        return;
      case 'painted':
        this.#becomeReady();
        return;
      case 'placed':
        this.#placement.refresh().catch(() => {});
        return;
      case 'focused':
      case 'blurred':
        this.#focused = report[0] === 'focused';
        this.#context.onFocus(this, this.#focused);
        if (this.#focused) this.#events.emit('focused');
        return;
      case 'shortcut':
        this.page.runShortcut(report[1]);
        return;
      case 'open':
        this.requestNewWindow(report[1]);
    }
  }

  requestNewWindow(url: string): void {
    const own = URL.canParse(url) && this.#context.pages.isOwnOrigin(new URL(url).origin);
    if (!own) this.#events.emit('newWindowRequested', url);
  }
}
