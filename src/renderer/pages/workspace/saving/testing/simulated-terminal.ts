/*
 * Runs the desks of one device against a given service without a screen. Each window gets its own
 * store, status and desk, while the windows of a terminal share the stored strings, the clock and
 * the two listener lists that carry the host's events. Detaching opens a further window under the
 * tab's id and then tells the listeners. On the way back a window is asked to close, its desk's
 * confirmation or a crash ends it, and the listeners hear that the tab has returned, with its
 * content if any was sent.
 */
import type { DetachedTabClose, ReattachedTab } from '@/bridge';
import { createWorkspaceStore } from '../../../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../../../ground/desk/tabs/workspace-tab';
import { detachTab, type TabWindowsHost } from '../../windows/detached-windows';
import { createDeskStatus } from '../desk-status';
import type { KeptDesk } from '../kept-desk';
import { getLayoutSignature } from '../layout-signature';
import { openDesk } from '../open-desk';
import type { UnsavedCopies, UnsavedCopy } from '../unsaved-copies';
import type { DeskService } from './desk-service';
import type { SimulatedClock } from './simulated-clock';

const MOST_DETACHED_WINDOWS = 3;
const nothing = () => {};
/** In tabs of this name an order is being filled in. */
export const ORDERING = '下单';

class Listeners<Payload> {
  readonly #all = new Set<(payload: Payload) => void>();
  readonly add = (listener: (payload: Payload) => void) => {
    this.#all.add(listener);
    return () => void this.#all.delete(listener);
  };
  tell(payload: Payload): void {
    // Goes over a copy of the set, so a listener added while the others are being told does not
    // hear this payload.
    for (const listener of [...this.#all]) listener(payload);
  }
}

/** One installation: a main window, its detached tabs, and the host between them. No screen. */
export class SimulatedTerminal {
  readonly messages: string[] = [];
  readonly #service: DeskService;
  readonly clock: SimulatedClock;
  readonly #device: string;
  /**
   * Holds unsaved copies under the tab id and kept desks under a key of their own. A restart
   * leaves it alone, so the new main window can read what the last one wrote.
   */
  readonly #stored = new Map<string, string>();
  readonly #detached = new Map<string, SimulatedWindow>();
  readonly #onDetached = new Listeners<{ tabId: string }>();
  readonly #onReattached = new Listeners<ReattachedTab>();
  main: SimulatedWindow;
  /** The keys and buttons that its user has pressed. */
  presses = 0;
  /** What its user has asked for since it was started. */
  underWay: Promise<unknown>[] = [];

  constructor(service: DeskService, clock: SimulatedClock, device: string) {
    this.#service = service;
    this.clock = clock;
    this.#device = device;
    // Comes last, because opening a window reads the service, the clock and the device set above.
    this.main = this.#open(null);
  }

  get windows(): SimulatedWindow[] {
    return [this.main, ...this.#detached.values()];
  }

  /** Every tab as the user sees it, in whichever window. */
  visibleTabs(): Map<string, string> {
    const { openTabs, detachedTabIds } = this.main.store.getState();
    const shown = openTabs.filter(({ id }) => !detachedTabIds.includes(id));
    const apart = [...this.#detached].flatMap(([tabId, { store }]) =>
      store.getState().openTabs.filter(({ id }) => id === tabId),
    );
    // The detached windows come second: should a tab be in both lists, the later entry wins and
    // the detached window's version counts.
    return new Map([...shown, ...apart].map((tab) => [tab.id, getLayoutSignature(tab)]));
  }

  detach(tab: WorkspaceTab) {
    const request = { tabId: tab.id, tabName: tab.name, placement: 'beside' } as const;
    return detachTab(this.main.host, this.main.desk.keeper, request);
  }

  closeDetached(): void {
    // Only asks. The window stays in the map until its desk answers through
    // confirmDetachedWorkspaceClose.
    for (const window of this.#detached.values()) window.closeRequested.tell();
  }

  /** Its process ends without a word. */
  crashDetached(): void {
    // The empty hand-over leaves the tab out, so the listeners learn the id but get no content.
    for (const [tabId, window] of this.#detached) this.#end(tabId, window, {});
  }

  /** Ends the app, in order or not, and starts it again. */
  restart(killed: boolean): void {
    // Must run before the map is emptied, since the getter finds the detached windows there.
    for (const window of this.windows) window.end(killed);
    this.#detached.clear();
    this.main = this.#open(null);
    this.underWay = [];
  }

  #end(tabId: string, window: SimulatedWindow, handOver: { tab?: unknown }): void {
    // The first call for a tab wins. After a confirmed close, a second call finds no entry, so the
    // window is not ended twice and nobody is told twice.
    if (!this.#detached.delete(tabId)) return;
    // Ended as killed, so no copies are written here; what the tab passes on is in the hand-over.
    window.end(true);
    this.#onReattached.tell({ tabId, ...handOver });
  }

  #open(detachedTabId: string | null): SimulatedWindow {
    const closeRequested = new Listeners<void>();
    const host: TabWindowsHost = {
      detachWorkspaceTab: async ({ tabId }) => {
        // With three windows open a fourth is refused by an answer, not by a rejected promise.
        if (this.#detached.size >= MOST_DETACHED_WINDOWS) return { ok: false, reason: 'window_limit' };
        // Entered before the listeners are told, so one that asks for the list at once finds the
        // tab there.
        this.#detached.set(tabId, this.#open(tabId));
        this.#onDetached.tell({ tabId });
        return { ok: true };
      },
      listDetachedWorkspaceTabs: async () => [...this.#detached.keys()],
      onWorkspaceTabDetached: this.#onDetached.add,
      onWorkspaceTabReattached: this.#onReattached.add,
      onDetachedWorkspaceCloseRequested: closeRequested.add,
      confirmDetachedWorkspaceClose: async ({ tabId, tab }: DetachedTabClose) => {
        const window = this.#detached.get(tabId);
        // The trip through JSON gives the receiver an object of its own, as between processes. A
        // missing tab leaves the key out instead of sending it as undefined.
        const sent = tab === undefined ? {} : { tab: JSON.parse(JSON.stringify(tab)) as unknown };
        if (window) this.#end(tabId, window, sent);
      },
    };
    const copies: UnsavedCopies = {
      read: (tabId) => JSON.parse(this.#stored.get(tabId) ?? 'null') as UnsavedCopy | null,
      write: (tabId, copy) => void this.#stored.set(tabId, JSON.stringify(copy)),
      remove: (tabId) => void this.#stored.delete(tabId),
    };
    // The main window's key ends in null, a detached one's in its tab id, so no two windows of a
    // terminal share a kept desk.
    const deskKey = `desk of ${detachedTabId}`;
    const keptDesk: KeptDesk = {
      read: () => JSON.parse(this.#stored.get(deskKey) ?? '[]') as UnsavedCopy[],
      write: (tabs) => void this.#stored.set(deskKey, JSON.stringify(tabs)),
    };
    const store = createWorkspaceStore({ activeTabId: detachedTabId });
    const status = createDeskStatus();
    const desk = openDesk({
      host,
      store,
      status,
      copies,
      keptDesk,
      detachedTabId,
      timer: this.clock.timer,
      api: this.#service.apiOf(this.#device),
      readClientId: () => this.#device,
      tell: (message) => void this.messages.push(message),
      tellOfTab: (_tabId, title, hadOrders) => void this.messages.push(hadOrders ? `${title}：委托` : title),
      endLostOrders: (tabId, latest) =>
        !latest && store.getState().openTabs.some(({ id, name }) => id === tabId && name === ORDERING),
      readPresses: () => this.presses,
      onTabDeleted: nothing,
      onTabCopied: nothing,
    });
    const deafen = this.#service.onNotice((notice) => desk.keeper.onLayoutsChanged(notice));
    // Notices are cut off first, so none reaches a desk that is closing. Copies are written before
    // the close, and only in an orderly end.
    const end = (killed: boolean) => {
      deafen();
      if (!killed) desk.keeper.keepCopies();
      desk.close();
    };
    return { store, status, desk, host, closeRequested, end };
  }
}

export interface SimulatedWindow {
  readonly store: ReturnType<typeof createWorkspaceStore>;
  readonly status: ReturnType<typeof createDeskStatus>;
  readonly desk: ReturnType<typeof openDesk>;
  readonly host: TabWindowsHost;
  readonly closeRequested: Listeners<void>;
  readonly end: (killed: boolean) => void;
}
