import type { Bar, BarReader, IndexRange, PriceRange } from '../contract';
import { checkBar, checkSequence } from './bar-checks';
import {
  appendPart,
  CHUNK_CAPACITY,
  type Chunk,
  type ColumnName,
  createChunk,
  readBar,
  writeBar,
} from './chunk';

type ChangeKind = 'clear' | 'set' | 'append' | 'replace-last' | 'prepend' | 'replace' | 'remove';

type StoreChange = {
  kind: ChangeKind;
  fromIndex: number;
  removedCount: number;
  insertedCount: number;
  previousLength: number;
  nextLength: number;
  affectedFromTime?: number;
  affectedToTime?: number;
  version: number;
};

/** What the last change has cost. */
type MutationDiagnostics = {
  chunkCapacity: number;
  copiedDataPoints: number;
  retainedChunks: number;
  createdChunks: number;
  chunkCount: number;
};

type Change = Omit<StoreChange, 'previousLength' | 'nextLength' | 'version'>;

/**
 * The bars of one series in columns, ordered by time. A change is checked as a whole before anything moves, and only
 * the chunks that it touches are built anew.
 */
export class CandlestickStore implements BarReader {
  /** Whoever vouches for the bars saves the look at each. */
  readonly validationMode: 'strict' | 'none';
  #chunks: Chunk[] = [];
  /** Index of each chunk's first bar. */
  #starts: number[] = [];
  #size = 0;
  #version = 0;
  #lastChange: StoreChange | undefined;
  #cost: MutationDiagnostics = noCost(0);
  /** Of the store that this one was cloned from; copied before the first write. */
  #shared = new Set<Chunk>();
  /** Where the last reading was: most of them go on from there. */
  #near = 0;
  #live: { version: number; index: number } | undefined;

  constructor(validationMode: 'strict' | 'none' = 'strict') {
    this.validationMode = validationMode;
  }

  get length(): number {
    return this.#size;
  }
  get version(): number {
    return this.#version;
  }
  get lastChange(): StoreChange | undefined {
    return this.#lastChange;
  }
  get lastMutationDiagnostics(): MutationDiagnostics {
    return this.#cost;
  }
  get firstTime(): number | undefined {
    return this.#size > 0 ? this.timeAt(0) : undefined;
  }
  get lastTime(): number | undefined {
    return this.#size > 0 ? this.timeAt(this.#size - 1) : undefined;
  }

  timeAt(index: number): number {
    return this.#read('times', index, 'time');
  }
  openAt(index: number): number {
    return this.#read('opens', index, 'open');
  }
  highAt(index: number): number {
    return this.#read('highs', index, 'high');
  }
  lowAt(index: number): number {
    return this.#read('lows', index, 'low');
  }
  closeAt(index: number): number {
    return this.#read('closes', index, 'close');
  }
  volumeAt(index: number): number | undefined {
    const volume = this.#read('volumes', index, 'volume');
    return Number.isNaN(volume) ? undefined : volume;
  }
  barAt(index: number): Bar {
    const at = this.#locate(index, 'bar');
    return readBar(this.#chunks[at]!, index - this.#starts[at]!);
  }

  /** Copies a column from `from` up to, but not including, `to`. */
  copyColumn(name: ColumnName, from: number, to: number, target: Float64Array, offset = 0): void {
    if (to <= from) return;
    let written = offset;
    for (let at = this.#locate(from, 'range'); written - offset < to - from; at++) {
      const chunk = this.#chunks[at]!;
      const start = this.#starts[at]!;
      const part = chunk[name].subarray(Math.max(0, from - start), Math.min(chunk.length, to - start));
      target.set(part, written);
      written += part.length;
    }
  }

  copyTimes(from: number, to: number, target: Float64Array): void {
    this.copyColumn('times', from, to, target);
  }

  findIndexAtOrAfter(time: number): number {
    return this.#search(time, false);
  }
  findIndexAfter(time: number): number {
    return this.#search(time, true);
  }
  findIndexAtOrBefore(time: number): number {
    return this.#search(time, true) - 1;
  }

  visibleIndexRange(from: number, to: number): IndexRange | undefined {
    const first = Math.max(0, from);
    const last = Math.min(this.#size - 1, to);
    return first <= last ? { from: first, to: last } : undefined;
  }
  priceRange(from: number, to: number): PriceRange | undefined {
    return this.#columnRange('lows', 'highs', from, to);
  }
  closeRange(from: number, to: number): PriceRange | undefined {
    return this.#columnRange('closes', 'closes', from, to);
  }
  volumeRange(from: number, to: number): PriceRange | undefined {
    return this.#columnRange('volumes', 'volumes', from, to);
  }
  toArray(from = 0, to = this.#size): Bar[] {
    const bars: Bar[] = [];
    for (let index = Math.max(0, from); index < Math.min(to, this.#size); index++)
      bars.push(this.barAt(index));
    return bars;
  }
  /** The last bar that has prices; -1 when none has. */
  get liveIndex(): number {
    if (this.#live?.version !== this.#version) {
      let index = this.#size - 1;
      while (index >= 0 && Number.isNaN(this.closeAt(index))) index--;
      this.#live = { version: this.#version, index };
    }
    return this.#live.index;
  }

  clear(): StoreChange {
    if (this.#size === 0) return this.#recordNothing('clear', 0);
    const { firstTime, lastTime } = this;
    this.#begin();
    const removedCount = this.#size;
    this.#install([]);
    return this.#record(
      { kind: 'clear', fromIndex: 0, removedCount, insertedCount: 0, ...span([firstTime], [lastTime]) },
      removedCount,
    );
  }

  setData(bars: readonly Bar[]): StoreChange {
    this.#check(bars);
    if (bars.length === 0 && this.#size === 0) return this.#recordNothing('set', 0);
    const times = span([this.firstTime, bars[0]?.time], [this.lastTime, bars.at(-1)?.time]);
    const removedCount = this.#size;
    this.#begin();
    this.#install(this.#build(bars));
    return this.#record(
      { kind: 'set', fromIndex: 0, removedCount, insertedCount: bars.length, ...times },
      removedCount,
    );
  }

  appendData(bars: readonly Bar[]): StoreChange {
    const before = this.#size;
    if (bars.length === 0) return this.#recordNothing('append', before);
    this.#check(bars, this.lastTime);
    this.#begin();
    this.#cost.retainedChunks = this.#chunks.length;
    for (const bar of bars) this.#appendBar(bar);
    return this.#record(
      {
        kind: 'append',
        fromIndex: before,
        removedCount: 0,
        insertedCount: bars.length,
        ...span([bars[0]!.time], [bars.at(-1)!.time]),
      },
      before,
    );
  }

  /** The live bar anew, or the next one: in the place that is kept for it, or after all others. */
  updateData(bar: Bar): 'append' | 'replace-last' {
    const live = this.liveIndex;
    const place = this.#placeOf(bar);
    if (place === undefined) this.appendData([bar]);
    else this.#overwrite(place, bar);
    return place === live && place !== undefined ? 'replace-last' : 'append';
  }
  /** Refuses what `updateData` would refuse, and changes nothing. */
  checkUpdate(bar: Bar): void {
    const place = this.#placeOf(bar);
    if (place === undefined) this.#check([bar], this.lastTime);
    else this.#checkAt(place, bar);
  }

  prependData(bars: readonly Bar[]): StoreChange {
    if (bars.length === 0) return this.#recordNothing('prepend', 0);
    this.#check(bars);
    if (this.#size > 0 && bars.at(-1)!.time >= this.timeAt(0))
      throw new RangeError('Prepended data must be earlier than the current first data point');
    const before = this.#size;
    this.#begin();
    const added = this.#build(bars);
    this.#cost.retainedChunks += this.#chunks.length;
    this.#install(this.#join([added, this.#chunks]));
    return this.#record(
      {
        kind: 'prepend',
        fromIndex: 0,
        removedCount: 0,
        insertedCount: bars.length,
        ...span([bars[0]!.time], [bars.at(-1)!.time]),
      },
      before,
    );
  }

  /** Both ends belong to the range. The new bars must fit between its neighbours. */
  replaceRange(fromTime: number, toTime: number, bars: readonly Bar[]): StoreChange {
    if (fromTime > toTime) throw new RangeError('replaceRange requires fromTime <= toTime');
    const start = this.findIndexAtOrAfter(fromTime);
    const end = this.findIndexAfter(toTime);
    const before = start > 0 ? this.timeAt(start - 1) : undefined;
    this.#check(bars, before, end < this.#size ? this.timeAt(end) : undefined);
    const removedCount = end - start;
    if (removedCount === 0 && bars.length === 0) return this.#recordNothing('remove', start);
    const removed = removedCount > 0 ? [this.timeAt(start), this.timeAt(end - 1)] : [];
    const length = this.#size;
    this.#begin();
    this.#install(this.#join([this.#slice(0, start), this.#build(bars), this.#slice(end, length)]));
    return this.#record(
      {
        kind: bars.length > 0 ? 'replace' : 'remove',
        fromIndex: start,
        removedCount,
        insertedCount: bars.length,
        ...span([removed[0], bars[0]?.time], [removed[1], bars.at(-1)?.time]),
      },
      length,
    );
  }

  removeRange(fromTime: number, toTime: number): StoreChange {
    return this.replaceRange(fromTime, toTime, []);
  }

  /** A copy to try changes on. This store must rest until the copy is dropped or adopted. */
  clone(): CandlestickStore {
    const copy = new CandlestickStore(this.validationMode);
    copy.adopt(this);
    copy.#shared = new Set(this.#chunks);
    return copy;
  }

  /** Becomes what the copy is by now. */
  adopt(copy: CandlestickStore): void {
    this.#chunks = [...copy.#chunks];
    this.#starts = [...copy.#starts];
    this.#size = copy.#size;
    this.#version = copy.#version;
    this.#lastChange = copy.#lastChange && { ...copy.#lastChange };
    this.#cost = { ...copy.#cost };
    this.#near = 0;
  }

  #read(name: ColumnName, index: number, label: string): number {
    const at = this.#locate(index, label);
    return this.#chunks[at]![name][index - this.#starts[at]!]!;
  }

  #locate(index: number, label: string): number {
    if (!(Number.isInteger(index) && index >= 0 && index < this.#size))
      throw new RangeError(`Invalid ${label} index ${index}`);
    const starts = this.#starts;
    const near = this.#near;
    if (index >= starts[near]! && index < (starts[near + 1] ?? this.#size)) return near;
    let low = 0;
    let high = starts.length;
    while (high - low > 1) {
      const middle = (low + high) >> 1;
      if (starts[middle]! <= index) low = middle;
      else high = middle;
    }
    this.#near = low;
    return low;
  }

  #search(time: number, isAfter: boolean): number {
    let low = 0;
    let high = this.#size;
    while (low < high) {
      const middle = (low + high) >> 1;
      const at = this.timeAt(middle);
      if (at < time || (isAfter && at === time)) low = middle + 1;
      else high = middle;
    }
    return low;
  }

  #columnRange(least: ColumnName, most: ColumnName, from: number, to: number): PriceRange | undefined {
    const range = this.visibleIndexRange(from, to);
    if (!range) return undefined;
    let min = Number.POSITIVE_INFINITY;
    let max = Number.NEGATIVE_INFINITY;
    for (let at = this.#locate(range.from, 'range'); at < this.#chunks.length; at++) {
      const chunk = this.#chunks[at]!;
      const start = this.#starts[at]!;
      if (start > range.to) break;
      const lows = chunk[least];
      const highs = chunk[most];
      const end = Math.min(chunk.length - 1, range.to - start);
      for (let offset = Math.max(0, range.from - start); offset <= end; offset++) {
        // NaN is neither below nor above.
        if (lows[offset]! < min) min = lows[offset]!;
        if (highs[offset]! > max) max = highs[offset]!;
      }
    }
    return min <= max ? { min, max } : undefined;
  }

  #begin(): void {
    this.#cost = noCost(0);
  }

  #build(bars: readonly Bar[]): Chunk[] {
    const chunks: Chunk[] = [];
    for (const bar of bars) {
      let last = chunks.at(-1);
      if (!last || last.length === CHUNK_CAPACITY) {
        last = createChunk();
        chunks.push(last);
      }
      writeBar(last, last.length++, bar);
    }
    this.#cost.createdChunks += chunks.length;
    this.#cost.copiedDataPoints += bars.length;
    return chunks;
  }

  #slice(from: number, to: number): Chunk[] {
    const chunks: Chunk[] = [];
    this.#chunks.forEach((chunk, at) => {
      const start = Math.max(0, from - this.#starts[at]!);
      const end = Math.min(chunk.length, to - this.#starts[at]!);
      if (start >= end) return;
      if (end - start === chunk.length) {
        chunks.push(chunk);
        this.#cost.retainedChunks++;
        return;
      }
      const part = createChunk();
      appendPart(part, chunk, start, end);
      chunks.push(part);
      this.#cost.createdChunks++;
      this.#cost.copiedDataPoints += end - start;
    });
    return chunks;
  }

  /** Neighbours that fit into one chunk become one, so that many small changes don't leave many small chunks. */
  #join(groups: readonly (readonly Chunk[])[]): Chunk[] {
    const own = new Set(this.#chunks);
    const joined: Chunk[] = [];
    for (const chunk of groups.flat()) {
      const last = joined.at(-1);
      if (!last || last.length + chunk.length > CHUNK_CAPACITY) {
        joined.push(chunk);
        continue;
      }
      const merged = createChunk();
      appendPart(merged, last, 0, last.length);
      appendPart(merged, chunk, 0, chunk.length);
      joined[joined.length - 1] = merged;
      this.#cost.createdChunks++;
      this.#cost.copiedDataPoints += merged.length;
      this.#cost.retainedChunks -= Number(own.has(last)) + Number(own.has(chunk));
    }
    return joined;
  }

  #install(chunks: Chunk[]): void {
    this.#chunks = chunks;
    this.#starts = [];
    this.#near = 0;
    let size = 0;
    for (const chunk of chunks) {
      this.#starts.push(size);
      size += chunk.length;
    }
    this.#size = size;
  }

  #appendBar(bar: Bar): void {
    const last = this.#chunks.at(-1);
    if (!last || last.length === CHUNK_CAPACITY) {
      this.#starts.push(this.#size);
      this.#chunks.push(createChunk());
      this.#cost.createdChunks++;
    }
    const chunk = this.#writable(this.#chunks.length - 1);
    writeBar(chunk, chunk.length++, bar);
    this.#size++;
    this.#cost.copiedDataPoints++;
  }

  /** Of a live bar that replaces another one, or fills a time without prices. */
  #placeOf(bar: Bar): number | undefined {
    const live = this.liveIndex;
    if (live >= 0 && bar.time < this.timeAt(live)) return undefined;
    const place = this.findIndexAtOrAfter(bar.time);
    return place < this.#size && this.timeAt(place) === bar.time ? place : undefined;
  }
  #check(bars: readonly Bar[], after?: number, before?: number): void {
    checkSequence(bars, { after, before, isStrict: this.validationMode === 'strict' });
  }
  #checkAt(index: number, bar: Bar): void {
    if (this.validationMode === 'strict')
      checkBar(bar, index > 0 ? this.timeAt(index - 1) : Number.NEGATIVE_INFINITY, true);
  }

  #overwrite(index: number, bar: Bar): void {
    this.#checkAt(index, bar);
    const at = this.#locate(index, 'bar');
    writeBar(this.#writable(at), index - this.#starts[at]!, bar);
    this.#cost = { ...noCost(this.#chunks.length), copiedDataPoints: 1, retainedChunks: this.#chunks.length };
    this.#record(
      {
        kind: 'replace-last',
        fromIndex: index,
        removedCount: 1,
        insertedCount: 1,
        ...span([bar.time], [bar.time]),
      },
      this.#size,
    );
  }

  #writable(at: number): Chunk {
    const chunk = this.#chunks[at]!;
    if (!this.#shared.has(chunk)) return chunk;
    const own = createChunk();
    appendPart(own, chunk, 0, chunk.length);
    this.#chunks[at] = own;
    this.#shared.delete(chunk);
    this.#cost.createdChunks++;
    this.#cost.copiedDataPoints += chunk.length;
    return own;
  }

  #record(change: Change, previousLength: number): StoreChange {
    this.#version++;
    this.#cost.chunkCount = this.#chunks.length;
    this.#lastChange = { ...change, previousLength, nextLength: this.#size, version: this.#version };
    return this.#lastChange;
  }

  #recordNothing(kind: ChangeKind, fromIndex: number): StoreChange {
    const length = this.#size;
    this.#cost = noCost(this.#chunks.length);
    this.#lastChange = {
      kind,
      fromIndex,
      removedCount: 0,
      insertedCount: 0,
      previousLength: length,
      nextLength: length,
      version: this.#version,
    };
    return this.#lastChange;
  }
}

function noCost(chunkCount: number): MutationDiagnostics {
  return {
    chunkCapacity: CHUNK_CAPACITY,
    copiedDataPoints: 0,
    retainedChunks: 0,
    createdChunks: 0,
    chunkCount,
  };
}

type MaybeTimes = readonly (number | undefined)[];

function span(starts: MaybeTimes, ends: MaybeTimes) {
  const isTime = (time: number | undefined) => time !== undefined;
  return {
    affectedFromTime: Math.min(...starts.filter(isTime)),
    affectedToTime: Math.max(...ends.filter(isTime)),
  };
}
