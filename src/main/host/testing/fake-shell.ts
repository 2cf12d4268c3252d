import { vi } from 'vitest';
import type { DesktopShell, Rect, ShellWindow, Size, WindowEvents, WindowOptions } from '@/desktop-shell';

const WORK_AREA: Rect = { x: 0, y: 0, width: 1920, height: 1040 };

type Listener = (...args: never[]) => void;

/** A desktop without a screen: windows follow at once and remember what they were told. */
export function createFakeShell() {
  const windows: FakeWindow[] = [];
  const pointer = { x: 0, y: 0 };
  const display = { id: 1, primary: true, bounds: WORK_AREA, workArea: WORK_AREA, scaleFactor: 1 };
  const shell = {
    app: { name: 'App', isPackaged: true, requestQuit: () => {} },
    capabilities: { transparentWindows: true, hiddenWindows: true, globalPointer: true },
    windows: {
      create: (options: WindowOptions) => {
        const win = createFakeWindow(windows.length + 1, options);
        windows.push(win);
        return win.shellWindow;
      },
      all: () => windows.map((win) => win.shellWindow).filter((win) => !win.isDestroyed()),
    },
    screen: {
      displays: () => [display],
      displayMatching: () => display,
      displayNearest: () => display,
      pointer: () => pointer,
    },
  } as unknown as DesktopShell;
  return { shell, windows, pointer };
}

type FakeWindow = ReturnType<typeof createFakeWindow>;

function createFakeWindow(id: number, options: WindowOptions) {
  const listeners = new Map<string, Set<Listener>>();
  const sent: [channel: string, payload: unknown][] = [];
  let bounds: Rect = {
    x: 0,
    y: 0,
    ...(options.bounds ?? options.contentSize ?? { width: 800, height: 600 }),
  };
  const state = { destroyed: false, visible: false, minimized: false, maximized: false, opacity: 1, url: '' };

  function emit<K extends keyof WindowEvents>(event: K, ...args: WindowEvents[K]): void {
    for (const listener of [...(listeners.get(event) ?? [])]) listener(...(args as never[]));
  }
  function on(event: string, listener: Listener) {
    const heard = listeners.get(event) ?? new Set();
    listeners.set(event, heard.add(listener));
    return () => void heard.delete(listener);
  }
  function destroy(): void {
    if (state.destroyed) return;
    state.destroyed = true;
    emit('closed');
  }
  async function setMaximized(maximized: boolean) {
    if (state.maximized === maximized) return;
    state.maximized = maximized;
    emit('maximizedChanged', maximized);
  }
  async function setVisible(visible: boolean) {
    state.visible = visible;
    if (visible) emit('shown');
  }

  const known = {
    id,
    on,
    once: on,
    onShortcut: () => () => {},
    isDestroyed: () => state.destroyed,
    isVisible: () => state.visible,
    isFocused: () => true,
    isMinimized: () => state.minimized,
    isMaximized: () => state.maximized,
    isFullScreen: () => false,
    bounds: () => bounds,
    contentSize: (): Size => ({ width: bounds.width, height: bounds.height }),
    opacity: () => state.opacity,
    url: () => state.url,
    show: () => setVisible(true),
    hide: () => setVisible(false),
    maximize: () => setMaximized(true),
    restore: () => setMaximized(false),
    async minimize() {
      state.minimized = true;
      await setMaximized(false);
    },
    setOpacity: async (opacity: number) => void Object.assign(state, { opacity }),
    async setContentSize(size: Size) {
      bounds = { ...bounds, ...size };
    },
    async setBounds(next: Partial<Rect>) {
      bounds = { ...bounds, ...next };
      emit('resized');
    },
    async loadRoute(route: string) {
      state.url = `https://app/#${route}`;
    },
    send: (channel: string, payload: unknown) => void sent.push([channel, payload]),
    close() {
      const hold = vi.fn();
      emit('closeRequested', { hold });
      if (hold.mock.calls.length === 0) destroy();
    },
    destroy,
  };
  /** What a test does not ask about simply succeeds. */
  const shellWindow = new Proxy(known, {
    get: (target, name) => Reflect.get(target, name) ?? (async () => {}),
  }) as unknown as ShellWindow;

  return {
    shellWindow,
    sent,
    emit,
    options,
    navigate(route: string): void {
      state.url = `https://app/#${route}`;
      emit('navigatedInPage', state.url);
    },
  };
}
