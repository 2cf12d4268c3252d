import type { Bar } from '../contract';

/** 'replace': another series; 'snapshot': the same one with changes, so that the view stays. */
export type FinancialBatchChange = { kind: 'replace' | 'snapshot'; bars: readonly Bar[] };

export type FinancialDataSource = {
  /** Shown at once. */
  initial?: readonly Bar[];
  /** Tells of the latest bar, of the next one, or of the whole list. May return its end. */
  subscribe?(listener: (change: Bar | FinancialBatchChange) => void): (() => void) | undefined;
};

export function isBatchChange(change: unknown): change is FinancialBatchChange {
  const { kind } = (change ?? {}) as { kind?: unknown };
  return kind === 'replace' || kind === 'snapshot';
}

/** Keeps a list in step with a chart that gets single bars. A bar older than the last one changes nothing. */
export function applyLiveBar(bars: Bar[], bar: Bar): Bar[] {
  const last = bars.at(-1);
  if (!last) return [bar];
  if (bar.time === last.time) bars[bars.length - 1] = bar;
  else if (bar.time > last.time) bars.push(bar);
  return bars;
}
