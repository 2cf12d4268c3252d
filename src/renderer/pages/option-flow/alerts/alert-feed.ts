import {
  adaptOptionFlowWsData,
  applyOptionFlowDte,
  compareFlowTimes,
  makeOptionFlowDedupeKey,
  makeOptionFlowItemKey,
  type OptionFlowItem,
  type OptionFlowPayload,
} from './option-flow-item';

/** Some hours of an ordinary market. */
export const MAX_OPTION_FLOW_ITEMS = 2_000;
const OPTION_FLOW_BUFFER_MAX = MAX_OPTION_FLOW_ITEMS;
const PENDING_QUEUE_MAX = MAX_OPTION_FLOW_ITEMS;

/** Both lists with the newest first. */
export interface AlertFeedState {
  readonly items: readonly OptionFlowItem[];
  /** What came while the user was reading further down; it waits until he asks for it. */
  readonly bufferItems: readonly OptionFlowItem[];
}

export const NO_ALERTS: AlertFeedState = { items: [], bufferItems: [] };

/** Trades in the middle of the spread say nothing about who pressed. */
const isDirected = ({ side }: { side: string }) => side !== 'mid';

/**
 * Unusual trades in their order, from the service's list and live. The list can be read again at any time, and fills
 * in what the live side has missed.
 */
export class AlertFeed {
  readonly #publish: (state: AlertFeedState) => void;
  /** By their keys, the newest first, those held back among them. */
  #alerts: ReadonlyMap<string, OptionFlowItem> = new Map();
  readonly #held = new Set<string>();
  /** Came live since the last round, the oldest first. */
  #arrivals = new Map<string, OptionFlowItem>();
  #isPaused = false;
  #isDirty = false;

  constructor(publish: (state: AlertFeedState) => void) {
    this.#publish = publish;
  }

  /** Takes over what the service lists. */
  load(items: readonly OptionFlowItem[]): void {
    this.#takeArrivals();
    // An alert that names neither its second nor its option has no place in the list.
    const readable = items.filter((item) => item.time && item.instrument && isDirected(item));
    // What there is no room for would be news again with each reading.
    const newest = readable.slice(0, MAX_OPTION_FLOW_ITEMS);
    const listed = new Map(newest.map((item) => [makeOptionFlowItemKey(item), item]));
    const missed = [...listed].filter(([key]) => !this.#alerts.has(key));
    if (this.#alerts.size > 0 && this.#isPaused) for (const [key] of missed) this.#held.add(key);
    if (missed.length > 0) this.#replace(this.#mergedWith(listed));
    this.publishChanges();
  }

  receive(payload: OptionFlowPayload): void {
    if (!payload.exch_time || !payload.instr || !isDirected(payload)) return;
    const key = makeOptionFlowDedupeKey(payload);
    if (this.#alerts.has(key) || this.#arrivals.has(key)) return;
    this.#arrivals.set(key, adaptOptionFlowWsData(payload));
    if (this.#isPaused) this.#held.add(key);
    if (this.#arrivals.size <= PENDING_QUEUE_MAX) return;
    const [oldest = ''] = this.#arrivals.keys();
    this.#arrivals.delete(oldest);
    this.#held.delete(oldest);
  }

  /** To be called a few times a second: alerts are shown in batches, however many come. */
  publishChanges(): void {
    this.#takeArrivals();
    if (!this.#isDirty) return;
    this.#isDirty = false;
    const items: OptionFlowItem[] = [];
    const bufferItems: OptionFlowItem[] = [];
    for (const [key, item] of this.#alerts) (this.#held.has(key) ? bufferItems : items).push(item);
    this.#publish({ items, bufferItems });
  }

  /** Holds back what comes from now on. */
  pause(): void {
    this.#isPaused = true;
  }

  /** Shows what was held back, and from now on everything as it comes. */
  flushBuffer(): void {
    this.#takeArrivals();
    this.#isPaused = false;
    if (this.#held.size > 0) {
      this.#held.clear();
      this.#replace([...this.#alerts]);
    }
    this.publishChanges();
  }

  #takeArrivals(): void {
    if (this.#arrivals.size === 0) return;
    const arrivals = [...this.#arrivals].reverse();
    this.#arrivals = new Map();
    this.#replace([...arrivals, ...this.#alerts]);
  }

  /** In the order of the service's list: what is newer than all of it came live, and what it no longer has is older. */
  #mergedWith(listed: ReadonlyMap<string, OptionFlowItem>): (readonly [string, OptionFlowItem])[] {
    const known = [...this.#alerts];
    const first = known.findIndex(([key]) => listed.has(key));
    const newer = first < 0 ? known : known.slice(0, first);
    const older = first < 0 ? [] : known.slice(first).filter(([key]) => !listed.has(key));
    const items = [...listed].map(
      ([key, item]) => [key, this.#alerts.get(key) ?? applyOptionFlowDte(item)] as const,
    );
    return [...newer, ...items, ...older];
  }

  #replace(alerts: readonly (readonly [string, OptionFlowItem])[]): void {
    const inOrder = alerts.toSorted(([, a], [, b]) => compareFlowTimes(a.time, b.time));
    const kept = new Map<string, OptionFlowItem>();
    let held = 0;
    for (const [key, item] of inOrder) {
      const isHeld = this.#held.has(key);
      if (isHeld ? held < OPTION_FLOW_BUFFER_MAX : kept.size - held < MAX_OPTION_FLOW_ITEMS) {
        kept.set(key, item);
        if (isHeld) held += 1;
      } else this.#held.delete(key);
    }
    this.#alerts = kept;
    this.#isDirty = true;
  }
}
