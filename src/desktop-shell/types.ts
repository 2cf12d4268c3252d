/**
 * What the main process asks of a desktop. Nothing outside this folder knows which shell it runs on;
 * what a shell cannot do is told by `capabilities`, and calls for it are remembered but have no effect.
 */

/** Takes a listener, a handler or a registration back. Calling it twice does no harm. */
export type Undo = () => void;

export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** Screen pixels, independent of the display's scale factor. */
export interface Rect extends Point, Size {}

/** Something that goes ahead after all listeners have run, unless one of them held it back. */
interface Holdable {
  hold(): void;
}

export interface DesktopShellOptions {
  /** Shown in titles and dialogs. */
  readonly appName: string;
  readonly appVersion: string;
  /** Names the app's folder in the user's application data, and its entry in the system's secret store. */
  readonly appId: string;
  readonly packaged: boolean;
  /** Holds the built pages; `index.html` is the app's entry page. A path from the root reaches this folder. */
  readonly rendererDir: string;
  /** Files that come with the app (the gateway, for example). */
  readonly resourcesDir: string;
  /** Address of the development page server; when given, routes are loaded from there. */
  readonly developmentPage?: string;
  /** Overrides the usual place of the user data. */
  readonly userDataDir?: string;
  /**
   * Source of a function `(transport: PageTransport) => void`. It runs in the app's own pages before any of
   * their scripts, and publishes the bridge object there. It must not refer to anything outside itself.
   */
  readonly bridgeScript: string;
  /** Web origins that the pages may call although they send no CORS headers for the app's private origin. */
  readonly serviceOrigins: readonly string[];
  /**
   * The content security policy of the app's entry page, made from its text. A development server's pages have
   * none: it puts scripts of its own into them.
   */
  readonly contentPolicy?: (html: string) => string;
  /** What the first window will look like: it opens together with the shell, which saves time at the start. */
  readonly firstWindow: { readonly contentSize: Size; readonly backgroundColor: string };
  /** Diagnostics of the shell itself. */
  readonly log?: (level: 'info' | 'warn' | 'error', message: string, detail?: unknown) => void;
}

export interface DesktopShell {
  readonly app: ShellApp;
  readonly paths: ShellPaths;
  readonly capabilities: ShellCapabilities;
  readonly windows: ShellWindows;
  readonly channels: ShellChannels;
  readonly screen: ShellScreen;
  readonly dialogs: ShellDialogs;
  readonly secureStorage: SecureStorage;
  readonly updates: UpdateService;
  /**
   * Opens an address in the user's default browser or mail program; fails when there is none. Takes http, https and
   * mailto only: whether a page may ask for an address is the caller's decision.
   */
  openExternal(url: string): Promise<void>;
}

/** False: the calls exist and their values can be read back, but nothing changes on the screen. */
export interface ShellCapabilities {
  /** There is a screen. Without one, pages run unseen and dialogs answer their default on the console. */
  readonly display: boolean;
  /** `frame: false` works. If not, windows carry the system's title bar and pages leave out their own buttons. */
  readonly framelessWindows: boolean;
  /** Windows can exist unseen. If not, a window is on the screen from its creation, and `hide` minimises it. */
  readonly hiddenWindows: boolean;
  readonly opacity: boolean;
  readonly transparentWindows: boolean;
  readonly clickThroughWindows: boolean;
  /** If not, a window that was created so comes back to the front when the app has brought up another one. */
  readonly alwaysOnTop: boolean;
  /** Child windows stay above their owner. */
  readonly ownedWindows: boolean;
  /** The user is kept from resizing or maximising a window beyond its limits. */
  readonly sizeLimits: boolean;
  /** The pointer is known everywhere. If not, only while it is over one of the app's windows or drags from one. */
  readonly globalPointer: boolean;
  /** The app can put its own menu into the macOS menu bar. */
  readonly applicationMenu: boolean;
}

export interface ShellApp {
  readonly name: string;
  readonly version: string;
  readonly isPackaged: boolean;
  /** Versions of the shell's runtime and web engine; empty before the shell is ready. */
  readonly versions: { readonly shell: string; readonly engine: string };
  /** Fails when no desktop can be had; the message is fit for the user. Windows are created after this. */
  whenReady(): Promise<void>;
  /** Asks the app to quit: listeners of `quitRequested` may hold it back, else it exits with status 0. */
  requestQuit(): void;
  /** Ends the app at once, without asking anybody. An update that waits for the quit is installed first. */
  exit(status?: number): Promise<never>;
  /** Starts the app again after it has exited. */
  relaunch(): void;
  on<K extends keyof AppEvents>(event: K, listener: (...args: AppEvents[K]) => void): Undo;
}

export interface AppEvents {
  /**
   * From `requestQuit`, the last window's closing or the system. `urgent` requests come from the terminal or a
   * system that is shutting down: the process is ended soon, so there is no time to ask the user.
   */
  quitRequested: [request: Holdable & { readonly urgent: boolean }];
  /** The app was started a second time or its dock icon clicked. */
  activated: [];
  /** A process that the shell needs has gone by itself. An urgent `quitRequested` follows. */
  helperGone: [helper: { readonly type: string; readonly reason: string; readonly exitCode: number }];
}

/** All known before the shell is ready. */
export interface ShellPaths {
  readonly userData: string;
  readonly temp: string;
  readonly resources: string;
  /** Null when the user has none. */
  readonly downloads: string | null;
}

export interface WindowOptions {
  readonly title?: string;
  /** Outer bounds. Position left out: the system chooses. */
  readonly bounds?: Partial<Point> & Size;
  /** Instead of `bounds`: the size of the page's area. */
  readonly contentSize?: Size;
  readonly backgroundColor?: string;
  readonly frame?: boolean;
  readonly transparent?: boolean;
  readonly alwaysOnTop?: boolean;
  readonly focusable?: boolean;
  readonly skipTaskbar?: boolean;
  readonly owner?: ShellWindow;
  readonly limits?: Partial<WindowLimits>;
}

export interface WindowLimits {
  readonly resizable: boolean;
  readonly maximizable: boolean;
  readonly minimizable: boolean;
  readonly minimumSize: Size | null;
  readonly maximumSize: Size | null;
}

export interface ShellWindows {
  /** Created hidden (see `capabilities.hiddenWindows`), with an empty page. */
  create(options: WindowOptions): ShellWindow;
  /** Open windows in the order of their creation. */
  all(): readonly ShellWindow[];
  focused(): ShellWindow | null;
}

/**
 * Getters answer at once from the last known state. Operations are carried out in the order of their calls and
 * complete when the window has followed; on a destroyed window they do nothing, and none of them fails for it.
 */
export interface ShellWindow {
  /** Identifies the window and its page for the length of the run; never used twice. */
  readonly id: number;
  isDestroyed(): boolean;
  isVisible(): boolean;
  isFocused(): boolean;
  isMinimized(): boolean;
  isMaximized(): boolean;
  isFullScreen(): boolean;
  /** Outer bounds, with the system's frame. */
  bounds(): Rect;
  contentSize(): Size;
  opacity(): number;
  limits(): WindowLimits;
  /** Address of the current page with its fragment; empty before the first page. */
  url(): string;

  show(): Promise<void>;
  /** Shows the window without giving it the focus. */
  showInactive(): Promise<void>;
  hide(): Promise<void>;
  focus(): Promise<void>;
  moveToTop(): Promise<void>;
  minimize(): Promise<void>;
  maximize(): Promise<void>;
  /** Back to its normal bounds from minimised, maximised or full screen. */
  restore(): Promise<void>;
  setFullScreen(on: boolean): Promise<void>;
  setBounds(bounds: Partial<Rect>): Promise<void>;
  setContentSize(size: Size): Promise<void>;
  center(): Promise<void>;
  setLimits(limits: Partial<WindowLimits>): Promise<void>;
  /** 0 to 1. */
  setOpacity(opacity: number): Promise<void>;
  setBackgroundColor(color: string): Promise<void>;
  setAlwaysOnTop(on: boolean): Promise<void>;
  /** Mouse events reach what lies below the window. */
  setClickThrough(on: boolean): Promise<void>;
  setTitle(title: string): Promise<void>;

  /** Loads the app's entry page at a route ("/login"); fails when the page cannot be loaded. */
  loadRoute(route: string): Promise<void>;
  /** Loads a page made by the main process; only with `bridge` does it get the bridge object. */
  loadHtml(html: string, options?: { readonly bridge?: boolean }): Promise<void>;
  reload(): Promise<void>;

  /** Pushes an event to the page. Dropped while no page with the bridge is there to hear it. */
  send(channel: string, payload?: unknown): void;

  /** Asks the window to close: listeners of `closeRequested` may hold it back. */
  close(): void;
  /** Closes without asking. `closed` still follows. */
  destroy(): void;

  on<K extends keyof WindowEvents>(event: K, listener: (...args: WindowEvents[K]) => void): Undo;
  once<K extends keyof WindowEvents>(event: K, listener: (...args: WindowEvents[K]) => void): Undo;
  /** Takes a key combination away from the page (and from the shell, where the system allows it). */
  onShortcut(shortcut: Shortcut, listener: () => void): Undo;
}

export interface Shortcut {
  /** As `KeyboardEvent.key` names it; letters match in either case. */
  readonly key: string;
  readonly control?: boolean;
  readonly meta?: boolean;
  readonly alt?: boolean;
  readonly shift?: boolean;
}

export interface WindowEvents {
  /** The first page has painted. Comes once. */
  readyToShow: [];
  shown: [];
  /** From `close` or the user. A window whose close is held back keeps its page. */
  closeRequested: [request: Holdable];
  /** The window and its page are gone. Comes once, whatever ended it. */
  closed: [];
  focused: [];
  moved: [];
  resized: [];
  maximizedChanged: [maximized: boolean];
  fullScreenChanged: [fullScreen: boolean];
  /** A new document begins; no script of it has run yet. What the one before had asked for or was asked is void. */
  pageStarted: [];
  pageLoaded: [];
  /** The route changed within the document. */
  navigatedInPage: [url: string];
  pageLoadFailed: [failure: { readonly code: number; readonly description: string; readonly url: string }];
  /** The page's process has ended by itself. The window stays; `reload` starts the page again. */
  pageGone: [end: { readonly reason: string; readonly exitCode: number }];
  /** The page wants a new window or leads away from the app. It never happens; the caller may open the address. */
  newWindowRequested: [url: string];
}

/**
 * Named channels between the app's pages and the main process. Values travel as copies: plain records, lists,
 * texts, finite and other numbers, `undefined` and `Uint8Array` arrive as they were sent. Each channel has one
 * handler at most: a second registration throws.
 */
export interface ShellChannels {
  /** The page stands still until the answer is there. Answer a promise only when it settles at once. */
  handleSync(channel: string, handler: ChannelHandler): Undo;
  /** A handler that fails makes the page's request fail with the same message. */
  handle(channel: string, handler: ChannelHandler): Undo;
  /** One way. A handler that fails is written to the shell's log. */
  onMessage(channel: string, handler: (sender: ShellWindow, ...args: never[]) => void): Undo;
}

/** Arguments come from a page: declare them as `unknown` and check them, or trust your own pages knowingly. */
export type ChannelHandler = (sender: ShellWindow, ...args: never[]) => unknown;

/** What the bridge script is given in the page. */
export interface PageTransport {
  /** Node's name of the operating system: "darwin", "win32", "linux". */
  readonly platform: string;
  readonly capabilities: ShellCapabilities;
  requestSync(channel: string, ...args: unknown[]): unknown;
  request(channel: string, ...args: unknown[]): Promise<unknown>;
  send(channel: string, ...args: unknown[]): void;
  subscribe(channel: string, listener: (payload: unknown) => void): Undo;
}

export interface Display {
  readonly id: number;
  readonly primary: boolean;
  readonly bounds: Rect;
  /** `bounds` without task bars and docks. */
  readonly workArea: Rect;
  readonly scaleFactor: number;
}

export interface ShellScreen {
  /** Never empty once the shell is ready; the primary display comes first. */
  displays(): readonly Display[];
  /** The display that shares the largest area with the rectangle, else the nearest one. */
  displayMatching(bounds: Rect): Display;
  displayNearest(point: Point): Display;
  /** See `capabilities.globalPointer`. */
  pointer(): Point;
}

/** Usable before the shell is ready. */
export interface ShellDialogs {
  /** Answers the index of the chosen button; closing the box answers `cancelButton`. */
  showMessageBox(options: MessageBoxOptions): Promise<number>;
  /** Answers the chosen path, or null when the user cancels. Asks before a file is replaced. */
  showSaveDialog(options: SaveDialogOptions): Promise<string | null>;
}

export interface MessageBoxOptions {
  readonly type: 'info' | 'warning' | 'error' | 'question';
  readonly title: string;
  readonly message: string;
  readonly detail?: string;
  /** At most three; left out: one button "确定". */
  readonly buttons?: readonly string[];
  /** Index; 0 when left out. */
  readonly defaultButton?: number;
  /** Index; the last button when left out. */
  readonly cancelButton?: number;
  readonly owner?: ShellWindow;
}

export interface SaveDialogOptions {
  readonly title?: string;
  /** Proposed path, or a bare file name. */
  readonly defaultPath: string;
  readonly filters?: readonly FileFilter[];
  readonly owner?: ShellWindow;
}

export interface FileFilter {
  readonly name: string;
  /** Without the dot; "*" for every file. */
  readonly extensions: readonly string[];
}

/**
 * Encrypts small secrets with a key that only the user's login keychain gives out. The key is fetched while the
 * shell starts: before `whenReady` it counts as unavailable.
 */
export interface SecureStorage {
  isAvailable(): boolean;
  /** Throws when unavailable. */
  encrypt(secret: string): Uint8Array;
  /** Throws when unavailable, and for bytes that were changed or come from elsewhere. */
  decrypt(encrypted: Uint8Array): string;
}

/**
 * Finds, fetches and installs new versions of the app. It always fetches the full package, and only when told to.
 * A package is called downloaded once its digest and its signature have been checked; a downloaded one is
 * installed when the app exits.
 */
export interface UpdateService {
  /** Fails when the feed cannot be read. Without a configured feed there is never an update. */
  check(): Promise<UpdateCheck>;
  /** Completes when the package of the last check is downloaded and checked. */
  download(): Promise<void>;
  /** Ends a running download: `cancelled` follows and `download` fails. */
  cancel(): void;
  /** Installs silently, then asks the app to quit and starts it again. A failure comes as `error`. */
  quitAndInstall(): void;
  /** Where packages are collected. */
  readonly cacheDir: string;
  /** Folder of the package that waits for its installation; "update-info.json" there names it in `fileName`. */
  readonly pendingDir: string;
  setLogger(log: (level: 'info' | 'warn' | 'error' | 'debug', message: unknown) => void): void;
  on<K extends keyof UpdateEvents>(event: K, listener: (...args: UpdateEvents[K]) => void): Undo;
}

export type UpdateCheck =
  | { readonly available: false; readonly version: string | null }
  | { readonly available: true; readonly release: ReleaseInfo };

export interface ReleaseInfo {
  readonly version: string;
  /** The feed's own fields, as they stand there. */
  readonly releaseNotes?: unknown;
  readonly forceUpdate?: unknown;
}

export interface UpdateEvents {
  progress: [progress: { readonly percent: number; readonly transferred: number; readonly total: number }];
  downloaded: [release: ReleaseInfo];
  cancelled: [];
  /** A download or an installation has failed. */
  error: [error: Error];
}
