import { setTimeout as delay } from 'node:timers/promises';
import type { Emitter } from '../emitter';
import type { Rect, Size, WindowEvents } from '../types';
import type { DevTools, WindowPlacement } from './devtools';

export type PlacementChange = { readonly [K in keyof WindowPlacement]?: WindowPlacement[K] | undefined };

export interface PlacementOptions {
  readonly devtools: DevTools;
  readonly events: Emitter<WindowEvents>;
  /** What the system's frame adds to the size of the page. */
  frame(): Size;
  workAreaAt(bounds: Rect): Rect;
}

/** A window's place on the screen: the last known one, and changes of it that run one after the other. */
export class Placement {
  readonly #options: PlacementOptions;
  #current: WindowPlacement = { left: 0, top: 0, width: 0, height: 0, windowState: 'normal' };
  #work: Promise<unknown> = Promise.resolve();
  /** The browser's own id; null while there is no window. */
  #windowId: number | null = null;

  constructor(options: PlacementOptions) {
    this.#options = options;
  }

  get state(): WindowPlacement['windowState'] {
    return this.#current.windowState;
  }

  bounds(): Rect {
    const { left, top, width, height } = this.#current;
    return { x: left, y: top, width, height };
  }

  contentSize(): Size {
    const { width, height } = this.#current;
    if (this.state === 'fullscreen') return { width, height };
    const frame = this.#options.frame();
    return { width: width - frame.width, height: height - frame.height };
  }

  outerSize({ width, height }: Size): Size {
    const frame = this.#options.frame();
    return { width: width + frame.width, height: height + frame.height };
  }

  /** What is known before there is a window, and after it has gone. */
  assume(change: PlacementChange): void {
    this.#current = { ...this.#current, ...defined(change) };
  }

  async attach(targetId: string): Promise<void> {
    const { windowId, bounds } = await this.#options.devtools.send<{
      windowId: number;
      bounds: WindowPlacement;
    }>('Browser.getWindowForTarget', { targetId });
    this.#windowId = windowId;
    this.#current = bounds;
  }

  detach(): void {
    this.#windowId = null;
  }

  /** Changes that are asked for from now on come after this. */
  waitFor(opened: Promise<unknown>): void {
    this.#work = opened;
  }

  change(change: PlacementChange | (() => PlacementChange)): Promise<void> {
    const step: Promise<void> = this.#work
      .then(() => this.#apply(defined(typeof change === 'function' ? change() : change)))
      // A window may go away in the middle of a change.
      .catch(() => {});
    this.#work = step;
    return step;
  }

  center(): Promise<void> {
    return this.change(() => {
      const { width, height } = this.#current;
      const area = this.#options.workAreaAt(this.bounds());
      return { left: area.x + (area.width - width) / 2, top: area.y + (area.height - height) / 2 };
    });
  }

  async #apply(wanted: PlacementChange): Promise<void> {
    if (this.#windowId === null || this.#follows(wanted)) return;
    // The browser moves windows in their normal state only, and knows no way from one other state to the next.
    if (this.state !== 'normal') await this.#set({ windowState: 'normal' });
    if (wanted.windowState !== 'normal') await this.#set(wanted);
    // The window manager has the last word: it answers late, and may give the window another place.
    for (let tries = 0; tries < 25; tries += 1) {
      await this.refresh();
      if (this.#follows(wanted)) return;
      await delay(10);
    }
  }

  #set(bounds: PlacementChange): Promise<unknown> {
    return this.#options.devtools.send('Browser.setWindowBounds', { windowId: this.#windowId, bounds });
  }

  #follows(wanted: PlacementChange): boolean {
    return Object.entries(wanted).every(
      ([key, value]) => this.#current[key as keyof WindowPlacement] === value,
    );
  }

  /** Asks the browser where the window is now, and tells what has changed. */
  async refresh(): Promise<void> {
    if (this.#windowId === null) return;
    const { bounds } = await this.#options.devtools.send<{ bounds: WindowPlacement }>(
      'Browser.getWindowBounds',
      { windowId: this.#windowId },
    );
    const old = this.#current;
    const { events } = this.#options;
    this.#current = bounds;
    if (old.left !== bounds.left || old.top !== bounds.top) events.emit('moved');
    if (old.width !== bounds.width || old.height !== bounds.height) events.emit('resized');
    const maximized = bounds.windowState === 'maximized';
    if ((old.windowState === 'maximized') !== maximized) events.emit('maximizedChanged', maximized);
    const fullScreen = bounds.windowState === 'fullscreen';
    if ((old.windowState === 'fullscreen') !== fullScreen) events.emit('fullScreenChanged', fullScreen);
  }
}

/** Whole pixels, and nothing that was left out. */
function defined(change: PlacementChange): PlacementChange {
  const entries = Object.entries(change).filter(([, value]) => value !== undefined);
  return Object.fromEntries(
    entries.map(([key, value]) => [key, typeof value === 'number' ? Math.round(value) : value]),
  );
}
