import type { DataSource } from '@/http/live/live-contract';
import { statedTime } from './record-time';
import { createMatcher, filterText, type StreamRecord, type SubscriptionFilter } from './subscription-filter';

/** `arrivedAt` is when this window first had the record, by its own clock. */
export type RecordListener = (record: StreamRecord, arrivedAt?: number) => void;

export type TransportMessage =
  { t: 's'; s: DataSource; sid: string; f?: SubscriptionFilter } | { t: 'u'; s: DataSource; sid: string };

interface Entry {
  readonly id: string;
  readonly source: DataSource;
  readonly filter: SubscriptionFilter | undefined;
  readonly matches: (record: StreamRecord) => boolean;
  readonly subscribers: Set<RecordListener>;
  lastData: StreamRecord | null;
  /** Of the last record, and its time at the market: what is told once more has not come anew. */
  arrivedAt: number;
  lastTime: number | null;
  /** The transport has been told of it. */
  isSubscribed: boolean;
}

/** Shares one upstream subscription among all who want the same records, and remembers the last one. */
export class SubscriptionManager {
  readonly #entries = new Map<string, Entry>();
  #send: ((message: TransportMessage) => void) | null = null;
  #lastId = 0;

  /** Entries made before there was a transport are subscribed now. */
  setSendMessageCallback(send: ((message: TransportMessage) => void) | null): void {
    this.#send = send;
    for (const entry of [...this.#entries.values()]) this.#subscribeUpstream(entry);
  }

  subscribe(
    source: DataSource,
    filter: SubscriptionFilter | undefined,
    callback: RecordListener,
  ): () => void {
    const key = keyOf(source, filter);
    const known = this.#entries.get(key);
    if (known) {
      known.subscribers.add(callback);
      if (known.lastData) callback(known.lastData, known.arrivedAt);
    } else {
      this.#lastId += 1;
      const entry: Entry = {
        id: String(this.#lastId),
        source,
        filter,
        matches: createMatcher(filter),
        subscribers: new Set([callback]),
        lastData: null,
        arrivedAt: 0,
        lastTime: null,
        isSubscribed: false,
      };
      this.#entries.set(key, entry);
      this.#subscribeUpstream(entry);
    }
    return () => this.unsubscribe(source, filter, callback);
  }

  unsubscribe(source: DataSource, filter: SubscriptionFilter | undefined, callback: RecordListener): void {
    const key = keyOf(source, filter);
    const entry = this.#entries.get(key);
    if (!entry?.subscribers.delete(callback) || entry.subscribers.size > 0) return;
    this.#entries.delete(key);
    this.#unsubscribeUpstream(entry);
  }

  dispatchByFilter(source: DataSource, data: StreamRecord | readonly StreamRecord[]): void {
    if (Array.isArray(data)) {
      for (const record of data) this.#dispatch(source, record);
    } else {
      this.#dispatch(source, data as StreamRecord);
    }
  }

  getLastData(source: DataSource, filter?: SubscriptionFilter): StreamRecord | null {
    return this.#entries.get(keyOf(source, filter))?.lastData ?? null;
  }

  /** The link was away: what came before it may long be outdated, and is shown to nobody new. */
  forgetLastData(): void {
    for (const entry of this.#entries.values()) entry.lastData = null;
  }

  clear(): void {
    const entries = [...this.#entries.values()];
    this.#entries.clear();
    for (const entry of entries) this.#unsubscribeUpstream(entry);
  }

  #dispatch(source: DataSource, record: StreamRecord): void {
    for (const entry of [...this.#entries.values()]) {
      if (entry.source !== source || !entry.matches(record)) continue;
      entry.lastData = record;
      const time = statedTime(record);
      if (time === null || time !== entry.lastTime) entry.arrivedAt = Date.now();
      entry.lastTime = time;
      // Who subscribes during this round is served from `lastData`; who leaves gets nothing more.
      for (const callback of [...entry.subscribers]) {
        if (entry.subscribers.has(callback)) tell(callback, record, entry.arrivedAt);
      }
    }
  }

  #subscribeUpstream(entry: Entry): void {
    if (!this.#send || entry.isSubscribed) return;
    entry.isSubscribed = true;
    const { source, id, filter } = entry;
    this.#send({ t: 's', s: source, sid: id, ...(filter && { f: filter }) });
  }

  #unsubscribeUpstream(entry: Entry): void {
    if (entry.isSubscribed) this.#send?.({ t: 'u', s: entry.source, sid: entry.id });
  }
}

/** One view that can't bear a record must not take the live data of the whole window with it. */
function tell(callback: RecordListener, record: StreamRecord, arrivedAt: number): void {
  try {
    callback(record, arrivedAt);
  } catch (error) {
    console.error('A view failed on a live record', error);
  }
}

const keyOf = (source: DataSource, filter: SubscriptionFilter | undefined) =>
  `${source}|${filterText(filter)}`;
