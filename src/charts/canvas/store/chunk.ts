import type { Bar } from '../contract';
import { hasPrices } from './bars';

export const CHUNK_CAPACITY = 1024;

const COLUMN_NAMES = ['times', 'opens', 'highs', 'lows', 'closes', 'volumes'] as const;
export type ColumnName = (typeof COLUMN_NAMES)[number];

/** A block of neighbouring bars. Prices of whitespace bars and missing volumes are NaN. */
export type Chunk = Record<ColumnName, Float64Array> & { length: number };

export function createChunk(): Chunk {
  const column = () => new Float64Array(CHUNK_CAPACITY);
  return {
    length: 0,
    times: column(),
    opens: column(),
    highs: column(),
    lows: column(),
    closes: column(),
    volumes: column().fill(Number.NaN),
  };
}

export function writeBar(chunk: Chunk, offset: number, bar: Bar): void {
  chunk.times[offset] = bar.time;
  const { open, high, low, close, volume } = hasPrices(bar) ? bar : NO_PRICES;
  chunk.opens[offset] = open;
  chunk.highs[offset] = high;
  chunk.lows[offset] = low;
  chunk.closes[offset] = close;
  chunk.volumes[offset] = volume ?? Number.NaN;
}

const NO_PRICES = {
  open: Number.NaN,
  high: Number.NaN,
  low: Number.NaN,
  close: Number.NaN,
  volume: Number.NaN,
};

export function readBar(chunk: Chunk, offset: number): Bar {
  const time = chunk.times[offset]!;
  const close = chunk.closes[offset]!;
  if (Number.isNaN(close)) return { time };
  const volume = chunk.volumes[offset]!;
  return {
    time,
    open: chunk.opens[offset]!,
    high: chunk.highs[offset]!,
    low: chunk.lows[offset]!,
    close,
    ...(Number.isNaN(volume) ? undefined : { volume }),
  };
}

/** Puts a part of one chunk behind the bars of another. */
export function appendPart(target: Chunk, source: Chunk, from: number, to: number): void {
  for (const name of COLUMN_NAMES) target[name].set(source[name].subarray(from, to), target.length);
  target.length += to - from;
}
