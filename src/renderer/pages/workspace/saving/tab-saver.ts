import { ApiError } from '@/http/client/api-error';
import { SECOND_MS } from '@/shared-core/clock';
import { toLayoutPayload, toServerLayout } from '../../../ground/desk/tabs/layout-payload';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { getLayoutSignature } from './layout-signature';
import { LONGEST_SAVE_DELAY_MS, retryPause, SAVE_DELAY_MS, type Timer } from './timing';
import type { TrackedLayouts } from './tracked-layouts';
import type { UnsavedCopies } from './unsaved-copies';

export interface TabSaverDeps {
  readonly layouts: Pick<TrackedLayouts, 'update'>;
  readonly copies: UnsavedCopies;
  readonly timer: Timer;
  /** The tab as it is now; undefined when it is gone, or another window's business. */
  readonly read: () => WorkspaceTab | undefined;
  readonly onFailingChanged: () => void;
  /** False until the service's own list has come: its tab may be another one by now. */
  readonly maySave: () => boolean;
  /** Asks what the service holds by now; `bases` then tells. */
  readonly askService: () => void;
}

/** Who saves within so much time of another terminal can't have seen its changes. */
const SAME_TIME_MS = 5 * SECOND_MS;

/** Brings the changes of one tab to the service, one request at a time. */
export class TabSaver {
  readonly #deps: TabSaverDeps;
  #bases: readonly string[];
  /** Another terminal may have changed the tab, and nobody would have said so. */
  #isDeaf = false;
  #seen: WorkspaceTab | undefined;
  #failures = 0;
  #failing = false;
  #savedAt = Number.NEGATIVE_INFINITY;
  #disposed = false;
  #next: (() => void) | null = null;
  #latest: (() => void) | null = null;
  #queue: Promise<boolean> = Promise.resolve(true);

  constructor(bases: readonly string[], deps: TabSaverDeps) {
    this.#bases = bases;
    this.#deps = deps;
  }

  /**
   * The signatures of all that the service may hold of the tab, as far as this window knows: more than one from the
   * beginning of a save until its success.
   */
  get bases(): readonly string[] {
    return this.#bases;
  }

  set bases(bases: readonly string[]) {
    this.#bases = bases;
    this.#isDeaf = false;
  }

  /** Lets the service be asked before the next save. */
  noteSilence(): void {
    this.#isDeaf = true;
  }

  /** A save has failed or had no answer: nobody knows what the service holds, nor who has changed it since. */
  get #isInDoubt(): boolean {
    return this.#bases.length > 1;
  }

  get wasJustSaved(): boolean {
    return performance.now() - this.#savedAt < SAME_TIME_MS;
  }

  /** Until the service has been asked what it holds, nothing is saved. */
  get mustAsk(): boolean {
    return this.#isInDoubt || this.#isDeaf;
  }

  /** The last attempt to save failed, and there is something left to save. */
  get failing(): boolean {
    return this.#failing;
  }

  /** Also while a save is on its way: a change that is taken back meanwhile must follow it. */
  hasChanges(): boolean {
    const tab = this.#deps.read();
    return tab !== undefined && (this.#isInDoubt || getLayoutSignature(tab) !== this.#bases[0]);
  }

  /** Plans a save when the tab has changed. */
  look(): void {
    const tab = this.#deps.read();
    if (tab === this.#seen) return;
    this.#seen = tab;
    this.schedule();
  }

  /** Plans a save of what is unsaved, if anything is. */
  schedule(): void {
    if (!this.hasChanges()) {
      this.#finish(this.#deps.read());
      return;
    }
    this.#next?.();
    this.#next = this.#deps.timer(SAVE_DELAY_MS, () => void this.save());
    this.#latest ??= this.#deps.timer(LONGEST_SAVE_DELAY_MS, () => void this.save());
  }

  /** For good; a request that is under way still ends. */
  dispose(): void {
    this.#disposed = true;
    this.#cancel();
  }

  #cancel(): void {
    this.#next?.();
    this.#latest?.();
    this.#next = null;
    this.#latest = null;
  }

  /** Saves what is unsaved, after the save that is under way; false when that failed. */
  save(): Promise<boolean> {
    this.#cancel();
    this.#queue = this.#queue.then(() => this.#send());
    return this.#queue;
  }

  /** Keeps unsaved changes on this computer, for a window that may end before the next save. */
  keepCopy(): void {
    const tab = this.#deps.read();
    if (tab && this.hasChanges()) {
      this.#deps.copies.write(tab.id, {
        bases: this.bases,
        layout: toServerLayout(tab),
      });
    }
  }

  async #send(): Promise<boolean> {
    const tab = this.#deps.read();
    if (this.#disposed) return true;
    if (!tab || !this.hasChanges()) {
      this.#finish(tab);
      return true;
    }
    if (!this.#deps.maySave()) {
      this.keepCopy();
      return false;
    }
    if (this.mustAsk) {
      this.keepCopy();
      this.#deps.askService();
      return false;
    }
    const signature = getLayoutSignature(tab);
    this.#bases = [...this.#bases, signature];
    this.keepCopy();
    try {
      await this.#deps.layouts.update(tab.id, toLayoutPayload(tab));
    } catch (error) {
      if (this.#disposed) return false;
      this.#failures += 1;
      this.#next ??= this.#deps.timer(retryPause(this.#failures), () => void this.save());
      if (error instanceof ApiError && error.status === 404) {
        this.#deps.askService();
        return true;
      }
      this.#setFailing(true);
      return false;
    }
    this.#bases = [signature];
    this.#savedAt = performance.now();
    this.#finish(tab);
    return true;
  }

  /** The service has everything, or another window goes on with the tab. */
  #finish(tab: WorkspaceTab | undefined): void {
    if (tab) this.#deps.copies.remove(tab.id);
    this.#failures = 0;
    this.#setFailing(false);
  }

  #setFailing(failing: boolean): void {
    if (this.#failing === failing) return;
    this.#failing = failing;
    this.#deps.onFailingChanged();
  }
}
